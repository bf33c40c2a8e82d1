#include "AnimSequencer/Chains/AnimationChainStep.h"

void AnimationChainStep::ShowPoseAt(float part) const {
    if (_anim && _clip) ClipPose(_clip.Share(), _anim->Object()).Apply(_clip->Length * part);
}

Task<> AnimationChainStep::Play(SkipOverride, float, CancelToken token) {
    if (!_anim || !_clip) co_return;
    IsActive = true;
    if (_crossFadeDuration > 0 && _anim->IsPlaying())
        _anim->CrossFade(_clip.Share(), _crossFadeDuration);
    else
        _anim->Play(_clip.Share());
    while (_anim && _anim->IsPlaying()) co_await NextFrame(token);
    IsActive = false;
}

void AnimationChainStep::Skip(SkipOverride) {
    if (!std::exchange(IsSkipped, true)) ShowPoseAt(1);
}
