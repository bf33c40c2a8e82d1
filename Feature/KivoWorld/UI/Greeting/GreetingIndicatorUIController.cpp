#include "UI/Greeting/GreetingIndicatorUIController.h"

#include "Camera/ICameraController.h"
#include "Display/Camera.h"
#include "Elements/Documents.h"
#include "Interaction/InteractableObject.h"
#include "Npc/NpcController.h"

void GreetingIndicatorUIController::Construct(const ICameraController& camera, const Documents& documents,
                                              IPublisher<ExternalInteractionRequestedSignal>& interactionRequested) {
    _camera = &camera;
    _documents = &documents;
    _interactionRequested = &interactionRequested;
}

void GreetingIndicatorUIController::Show(NpcController& npcController, const std::string& text) {
    _npcController = npcController;
    _view->Show(text);
    Place();
}

void GreetingIndicatorUIController::OnGetFromPool() {
    _use.Restart();
    _view->Initialize();
    _view->Tapped.Subscribe(_use, [this] {
        if (_npcController) _interactionRequested->Publish({_npcController->GetInteractableObject()});
    });
}

void GreetingIndicatorUIController::OnReturnToPool() {
    _use.End();
    _view->Deinitialize();
    _npcController = nullptr;
}

void GreetingIndicatorUIController::LateUpdate() {
    if (_npcController) Place();
}

void GreetingIndicatorUIController::Place() {
    const Camera* camera = _camera->RenderCamera();
    if (!camera || _camera->CurrentState() != CameraState::Default) return _view->SetHidden(true);
    const Vector3 point = camera->WorldToScreen(_npcController->GetQuestIndicatorPosition());
    const bool isBehindCamera = point.z <= 0;
    _view->SetHidden(isBehindCamera);
    if (!isBehindCamera) _view->SetScreenPosition(_documents->ToPanel(point));
}
