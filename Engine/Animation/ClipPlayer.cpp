#include "Animation/ClipPlayer.h"

#include "Runtime/Engine.h"

#include <cmath>
#include <utility>

void ClipPlayer::Play(std::shared_ptr<const AnimationClip> clip, std::function<void()> onComplete) {
    Stop();
    if (_pose.Clip() != clip) _pose = ClipPose(std::move(clip), Object());
    _onComplete = std::move(onComplete);
    _time = 0;
    _isPlaying = true;
    _run = CancelSource();
    _pose.Apply(0);
    Run().Forget();
}

void ClipPlayer::Stop() {
    if (!_isPlaying) return;
    _isPlaying = false;
    _onComplete = {};
    _run.Cancel();
}

void ClipPlayer::JumpToEnd() {
    if (!_isPlaying) return;
    _time = _pose.Clip()->Length;
    _pose.Apply(_time);
    Stop();
}

Task<> ClipPlayer::Run() {
    const CancelToken run = _run;
    const Clocks& clocks = GetEngine().Get<Loop>().Time();
    MakeCalls(-1, 0);
    while (!run.IsCancelled()) {
        co_await NextFrame(run, Phase::Animation);
        Advance(clocks.Delta());
    }
}

void ClipPlayer::Advance(float seconds) {
    const CancelToken run = _run;
    const auto clip = _pose.Clip();
    const float before = _time;
    _time += seconds;
    if (_time < clip->Length) {
        _pose.Apply(_time);
        return MakeCalls(before, _time);
    }
    if (clip->Loops && clip->Length > 0) {
        _time = std::fmod(_time, clip->Length);
        _pose.Apply(_time);
        MakeCalls(before, clip->Length);
        if (!run.IsCancelled()) MakeCalls(-1, _time);
        return;
    }
    _time = clip->Length;
    _pose.Apply(_time);
    MakeCalls(before, _time);
    if (run.IsCancelled()) return;  // a call stopped it or played something else
    const auto onComplete = std::exchange(_onComplete, {});
    Stop();
    if (onComplete) onComplete();
}
