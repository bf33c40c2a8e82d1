#include "Unlocks/Tv/TvUnlockEntrance.h"

#include "Foundation/KivoWorldLog.h"
#include "Interaction/InteractableObject.h"
#include "Loop/Waits.h"
#include "Scenes/ISceneCompositionManager.h"

void TvUnlockEntrance::Construct(const IWorldLevelUnlocks& unlocks, IUnlockPresentationQueue& queue,
                                 const ISceneCompositionManager& scenes,
                                 IPublisher<ExternalInteractionRequestedSignal>& interactionRequested,
                                 ISubscriber<SceneActivatedSignal>& sceneActivated) {
    _unlocks = &unlocks;
    _queue = &queue;
    _scenes = &scenes;
    _interactionRequested = &interactionRequested;
    _sceneActivated = &sceneActivated;
}

void TvUnlockEntrance::OnDestroyed() {
    if (_queue) _queue->Unregister(*this);
}

bool TvUnlockEntrance::CanPresent(const ContentUnlockedSignal& unlock) const {
    return unlock.UnlockType == UnlockType::Building && unlock.UnlockId == WorldLevelUnlockIds::Tv;
}

Task<> TvUnlockEntrance::PresentAsync(ContentUnlockedSignal, CancelToken token) {
    if (!_unlocks->ShouldReveal(WorldLevelUnlockIds::Tv)) co_return;
    if (!_entranceInteractable)
        co_return KivoWorldLog.Error("TV unlock: no entrance interactable assigned; deferring the reveal to the next entry");
    _interactionRequested->Publish({_entranceInteractable});

    CancelSource trip({token});
    trip.CancelAfter(TripTimeoutSeconds);
    try {
        co_await WaitForSceneActivationAsync(SceneId::KivoMart, trip);
        co_await WaitForSceneActivationAsync(SceneId::Overworld, trip);
    } catch (const Cancelled&) {
        if (token.IsCancelled()) throw;
        KivoWorldLog.Error("TV unlock: KivoMart round trip never completed; deferring the reveal to the next entry");
    }
}

Task<> TvUnlockEntrance::WaitForSceneActivationAsync(SceneId sceneId, CancelToken token) {
    if (_scenes->CurrentSceneId() == sceneId && !_scenes->IsTransitioning()) co_return;
    // The subscription needs an owner that doesn't end with the town.
    struct Waiter final : Living {
        Completion<> Activated;
    } waiter;
    _sceneActivated->Subscribe(waiter, [&waiter, sceneId](const SceneActivatedSignal& activated) {
        if (activated.SceneId == sceneId) waiter.Activated.Complete();
    });
    co_await waiter.Activated.Result().Later(token);
}
