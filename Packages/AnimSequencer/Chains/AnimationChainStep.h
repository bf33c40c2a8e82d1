#pragma once
#include "AnimSequencer/Chains/BaseChainStep.h"
#include "Animation/ClipPlayer.h"
#include "Assets/Asset.h"

// Plays a clip, always at its own speed. A skip shows the last pose for a moment, but the step lasts as long as the clip.
class AnimationChainStep final : public BaseChainStep {
public:
    void Prepare() override { ShowPoseAt(0); }
    Task<> Play(SkipOverride skipSettings, float speed, CancelToken token) override;
    void Skip(SkipOverride skipSettings) override;
    void Reset() override { ShowPoseAt(0); }

private:
    void ShowPoseAt(float part) const;

    Ref<ClipPlayer> _anim;
    Asset<AnimationClip> _clip;
    float _crossFadeDuration = 0;  // used if the player is still playing

public:
    using Serialised = Extends<AnimationChainStep, BaseChainStep, &AnimationChainStep::_anim, &AnimationChainStep::_clip,
                               &AnimationChainStep::_crossFadeDuration>;
    static constexpr Wire WireNames[] = {{"_anim", "animation", OlderName}};
};
