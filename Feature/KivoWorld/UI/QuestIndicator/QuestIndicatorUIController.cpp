/*
 * Keeps one pooled indicator over its object: in each late update OverviewPoint turns the object's
 * position into a screen point for the view, or the view is hidden when there is none. Taps come
 * back from the view as a key, which is resolved to the character's interactable object and
 * published as a request. Construct must run first, as the pointers it stores are used unchecked.
 */
#include "UI/QuestIndicator/QuestIndicatorUIController.h"

#include "Interaction/InteractableObject.h"
#include "Npc/INpcManager.h"
#include "Npc/NpcController.h"
#include "Scene/SceneObject.h"
#include "UI/Markers/OverviewPoint.h"

void QuestIndicatorUIController::Construct(const ICameraController& camera, const INpcManager& npcs, const NpcRegistry& registry,
                                           const Documents& documents,
                                           IPublisher<ExternalInteractionRequestedSignal>& interactionRequested) {
    _camera = &camera;
    _npcs = &npcs;
    _registry = &registry;
    _documents = &documents;
    _interactionRequested = &interactionRequested;
}

void QuestIndicatorUIController::SetPosition(Vector3 position) { GetTransform().SetPosition(position); }

void QuestIndicatorUIController::OnGetFromPool() {
    // Each use from the pool gets a fresh lifetime, so that the tap subscription ends in
    // OnReturnToPool and isn't doubled on reuse.
    _use.Restart();
    _questIndicatorView->Initialize();
    _questIndicatorView->SetHidden(true);  // until it has been placed
    _questIndicatorView->IndicatorTapped.Subscribe(_use, [this](NpcKey npcKey) { OnTapped(npcKey); });
}

void QuestIndicatorUIController::OnReturnToPool() {
    _use.End();
    _questIndicatorView->Deinitialize();
}

void QuestIndicatorUIController::LateUpdate() {
    if (!_camera->RenderCamera()) return;
    const auto point = OverviewPoint(*_camera, *_documents, GetTransform().Position());
    _questIndicatorView->SetHidden(!point);
    if (point) _questIndicatorView->SetScreenPosition(*point, _offscreenInsets, true);
}

void QuestIndicatorUIController::OnTapped(NpcKey npcKey) {
    // Without a controller for the key, a tap does nothing.
    if (const auto* npc = _npcs->TryGetNpcControllerForKey(npcKey))
        _interactionRequested->Publish({npc->GetInteractableObject()});
}
