/*
 * Starts a clip on the player and waits until the player stops, which a skip brings about by
 * jumping to the end.
 */
#include "AnimSequencer/Chains/AnimationChainStep.h"

#include "AnimSequencer/Chains/ChainRun.h"

void AnimationChainStep::Reset() {
    if (!_anim || !_clip) return;
    if (_anim->IsPlaying(_clip.Share())) _anim->Stop();  // an earlier run has left it under way
    ClipPose(_clip.Share(), _anim->Object()).Apply(0);
}

Task<> AnimationChainStep::Play(SkipOverride skipSettings, float, ChainRun& run) {
    if (!_anim || !_clip) co_return;
    if (_crossFadeDuration > 0 && _anim->IsPlaying())
        _anim->CrossFade(_clip.Share(), _crossFadeDuration);
    else
        _anim->Play(_clip.Share());
    // The clip is started even when it is to be skipped, so that the jump has a last pose to show.
    if (skipSettings) _anim->JumpToEnd();
    while (_anim && _anim->IsPlaying()) co_await NextFrame(run.Ended());
}

void AnimationChainStep::Skip(SkipOverride) {
    // Empty settings mean Immediate, so a repeated skip jumps again.
    if (BeginSkip({}) && _anim) _anim->JumpToEnd();
}
