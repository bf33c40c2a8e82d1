#pragma once
#include "Audio/AudioAssets.h"
#include "Scene/SceneObject.h"
#include "Scene/Template.h"
#include "Unlocks/UnlockRevealPlayer.h"

class ISceneCompositionManager;
class ISfxManager;
class IWorldLevelUnlocks;

// Where the TV stands in the mart. If its reveal is owed when the mart opens, it plays that and sends the learner back.
class TvUnlockSpot final : public Component {
public:
    void Construct(ICameraController& cameraController, IWorldLevelUnlocks& unlocks, ISceneCompositionManager& scenes,
                   ISfxManager& sfxManager);

protected:
    void OnStarted() override;

private:
    void ShowTv(bool isShown);
    Task<> RevealAsync();
    Task<> ShowRevealAsync();

    Ref<SceneObject> _unlockedState;
    Ref<TimelineDirector> _unlockPlayableDirector;
    Ref<VirtualCamera> _unlockCamera;
    Ref<UnlockGlowTarget> _unlockGlowTarget;
    float _postRevealCameraHoldSeconds = 1;
    Asset<SfxAsset> _revealSfx;
    Asset<Template> _returnTransition;

    ICameraController* _cameraController = nullptr;
    IWorldLevelUnlocks* _unlocks = nullptr;
    ISceneCompositionManager* _scenes = nullptr;
    ISfxManager* _sfxManager = nullptr;
    std::shared_ptr<UnlockRevealPlayer> _player;

public:
    using Serialised =
        Members<TvUnlockSpot, &TvUnlockSpot::_unlockedState, &TvUnlockSpot::_unlockPlayableDirector, &TvUnlockSpot::_unlockCamera,
                &TvUnlockSpot::_unlockGlowTarget, &TvUnlockSpot::_postRevealCameraHoldSeconds, &TvUnlockSpot::_revealSfx,
                &TvUnlockSpot::_returnTransition>;
};
