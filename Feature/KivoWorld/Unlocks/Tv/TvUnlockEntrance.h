#pragma once
#include "Interaction/InteractionSignals.h"
#include "Messaging/MessageChannel.h"
#include "Records/Members.h"
#include "Scene/Component.h"
#include "Scenes/SceneSignals.h"
#include "Unlocks/IUnlockPresentationQueue.h"

class ISceneCompositionManager;

// The TV stands in the mart, so its reveal is a round trip. This walks the learner through the mart's door and waits for their
// return; the TvUnlockSpot inside does the rest. After a trip that fails, the reveal stays owed for the next visit.
class TvUnlockEntrance final : public Component, public IUnlockPresenter {
public:
    void Construct(const IWorldLevelUnlocks& unlocks, IUnlockPresentationQueue& queue, const ISceneCompositionManager& scenes,
                   IPublisher<ExternalInteractionRequestedSignal>& interactionRequested,
                   ISubscriber<SceneActivatedSignal>& sceneActivated);

    bool CanPresent(const ContentUnlockedSignal& unlock) const override;
    // Outlasts this component, which goes with the town.
    Task<> PresentAsync(ContentUnlockedSignal unlock, CancelToken token) override;

protected:
    void OnStarted() override { _queue->Register(*this); }
    void OnDestroyed() override;

private:
    static constexpr double TripTimeoutSeconds = 20;

    Task<> WaitForSceneActivationAsync(SceneId sceneId, CancelToken token);

    Ref<InteractableObject> _entranceInteractable;

    const IWorldLevelUnlocks* _unlocks = nullptr;
    IUnlockPresentationQueue* _queue = nullptr;
    const ISceneCompositionManager* _scenes = nullptr;
    IPublisher<ExternalInteractionRequestedSignal>* _interactionRequested = nullptr;
    ISubscriber<SceneActivatedSignal>* _sceneActivated = nullptr;

public:
    using Serialised = Members<TvUnlockEntrance, &TvUnlockEntrance::_entranceInteractable>;
};
