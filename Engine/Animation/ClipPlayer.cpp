/*
 * Drives the mixer from a task that wakes in each frame until the newest clip is at rest. Begin
 * cancels the earlier run before it starts another, and a run also ends when Advance reports that
 * a call has interrupted it. Stop leaves the layers in the mixer, so a later CrossFade can still
 * blend from them.
 */
#include "Animation/ClipPlayer.h"

#include "Runtime/Engine.h"

#include <utility>

void ClipPlayer::Play(std::shared_ptr<const AnimationClip> clip, std::function<void()> onComplete) {
    Begin(std::move(clip), 0, std::move(onComplete));
}

void ClipPlayer::CrossFade(std::shared_ptr<const AnimationClip> clip, float seconds) {
    if (!_isPlaying || _mixer.Pose()->Clip() != clip) Begin(std::move(clip), seconds, {});
}

void ClipPlayer::Stop() {
    if (!std::exchange(_isPlaying, false)) return;
    _onComplete = {};
    _mixer.Interrupt();
    _run.Cancel();
}

void ClipPlayer::JumpToEnd() {
    if (!_isPlaying) return;
    // Without a fade the mixer applies the pose within Play, so the run can be cancelled right
    // after.
    _mixer.Play(_mixer.Pose(), 0, _mixer.Pose()->Clip()->Duration());
    Stop();
}

void ClipPlayer::Begin(std::shared_ptr<const AnimationClip> clip, float fadeSeconds, std::function<void()> onComplete) {
    Stop();
    auto pose = _mixer.Pose();
    // A pose that is already bound to this clip is used again, which spares looking up its
    // targets.
    if (!pose || pose->Clip() != clip) pose = std::make_shared<ClipPose>(std::move(clip), Object());
    _mixer.Play(std::move(pose), fadeSeconds);
    _onComplete = std::move(onComplete);
    _isPlaying = true;
    _run = CancelSource();
    Run(_run).Forget();
}

Task<> ClipPlayer::Run(CancelToken run) {
    const Clocks& clocks = GetEngine().Get<Clocks>();
    if (!_mixer.Advance(0, Object())) co_return;  // makes the calls at the very start
    do {
        co_await NextFrame(run, Phase::Animation);
        if (!_mixer.Advance(clocks.Delta(), Object())) co_return;
    } while (!_mixer.IsAtRest());

    // Taken out before Stop, which would clear it, and called last, since it may play the next
    // clip.
    const auto onComplete = std::exchange(_onComplete, {});
    Stop();
    if (onComplete) onComplete();
}
