#pragma once
#include "Audio/AudioAssets.h"
#include "Npc/NpcKey.h"
#include "Npc/NpcLocator.h"
#include "Unlocks/UnlockRevealPlayer.h"

class INpcUnlockPresenter;
class ISfxManager;
class NpcController;

// A place where a newcomer can arrive, with the camera and the timeline that show it. The timeline's signals
// "OnUnlockBuildIn", "OnUnlockDrop" and "OnUnlockLand" move the character.
class NpcUnlockSpot final : public Component {
public:
    // Answers whether a conversation took place, which then has given the camera back.
    using PlayIntro = std::function<Task<bool>(CancelToken)>;

    void Construct(INpcUnlockPresenter& presenter, ICameraController& cameraController, ISfxManager& sfxManager,
                   const IPostDialogueGate& gate, ISubscriber<DialogueStartedSignal>& dialogueStarted);

    const Ref<NpcLocator>& Locator() const { return _npcLocator; }
    std::string LocatorKey() const { return _npcLocator ? _npcLocator->Key() : ""; }
    // Cancels an arrival that is still running here. The introduction may be empty.
    Task<> PlayAsync(Ref<NpcController> controller, PlayIntro playIntro, CancelToken token);

protected:
    void OnStarted() override;
    void OnDestroyed() override;
    void OnSceneMessage(std::string_view method, const std::string& text) override;

private:
    struct Arrival {
        CancelSource Cancellation;
        Ref<NpcController> Controller;
        ::NpcKey NpcKey;
        bool AllowsAnimation = false, IsComplete = false;

        // Null once the body has gone, or the pool has given it to someone else.
        NpcController* Character() const;
    };

    Task<> ShowAsync(std::shared_ptr<Arrival> arrival, PlayIntro playIntro);
    void End(const std::shared_ptr<Arrival>& arrival);

    Ref<NpcLocator> _npcLocator;
    Ref<TimelineDirector> _unlockPlayableDirector;
    Asset<SfxAsset> _arrivalSfx;
    Ref<VirtualCamera> _unlockCamera;
    float _postUnlockCameraHoldSeconds = 1;

    INpcUnlockPresenter* _presenter = nullptr;
    ISfxManager* _sfxManager = nullptr;
    const IPostDialogueGate* _gate = nullptr;
    std::shared_ptr<UnlockRevealPlayer> _player;
    std::shared_ptr<Arrival> _arrival;  // while one runs

public:
    using Serialised =
        Members<NpcUnlockSpot, &NpcUnlockSpot::_npcLocator, &NpcUnlockSpot::_unlockPlayableDirector, &NpcUnlockSpot::_arrivalSfx,
                &NpcUnlockSpot::_unlockCamera, &NpcUnlockSpot::_postUnlockCameraHoldSeconds>;
};
