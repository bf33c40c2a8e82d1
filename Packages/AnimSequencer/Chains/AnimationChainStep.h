#pragma once
#include "AnimSequencer/Chains/BaseChainStep.h"
#include "Animation/ClipPlayer.h"
#include "Assets/Asset.h"

// Plays a clip, always at its own speed. A skip of either type shows its last pose.
class AnimationChainStep final : public BaseChainStep {
public:
    void Prepare() override { Reset(); }
    Task<> Play(SkipOverride skipSettings, float speed, ChainRun& run) override;
    void Skip(SkipOverride skipSettings) override;
    void Reset() override;

private:
    Ref<ClipPlayer> _anim;
    Asset<AnimationClip> _clip;
    float _crossFadeDuration = 0;  // used if the player is still playing

public:
    using Serialised = Extends<AnimationChainStep, BaseChainStep, &AnimationChainStep::_anim, &AnimationChainStep::_clip,
                               &AnimationChainStep::_crossFadeDuration>;
    static constexpr Wire WireNames[] = {{"_anim", "animation", OlderName}};
};
