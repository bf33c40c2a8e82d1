/*
 * Ties a pooled greeting to a character. Taking it from the pool readies the view, Show names the
 * character and the text, and LateUpdate then follows the character until the return to the pool.
 */
#include "UI/Greeting/GreetingIndicatorUIController.h"

#include "Interaction/InteractableObject.h"
#include "Npc/NpcController.h"
#include "UI/Markers/OverviewPoint.h"

void GreetingIndicatorUIController::Construct(const ICameraController& camera, const Documents& documents,
                                              IPublisher<ExternalInteractionRequestedSignal>& interactionRequested) {
    _camera = &camera;
    _documents = &documents;
    _interactionRequested = &interactionRequested;
}

void GreetingIndicatorUIController::Show(NpcController& npcController, const std::string& text) {
    _npcController = npcController;
    _view->Show(text);
    // Places it at once instead of leaving it where it was until the next LateUpdate.
    Place();
}

void GreetingIndicatorUIController::OnGetFromPool() {
    // Each stay outside the pool has its own lifetime, so that the tap subscriptions don't pile
    // up.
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
    // There is no point when the greeting has no place on the screen, and it is hidden then.
    const auto point = OverviewPoint(*_camera, *_documents, _npcController->GetQuestIndicatorPosition());
    _view->SetHidden(!point);
    if (point) _view->SetScreenPosition(*point);
}
