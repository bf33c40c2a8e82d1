#include "AnimSequencer/Chains/MotionChainStep.h"

void MotionChainStep::Create() {
    if (_animSequencer && !_animSequencer->IsCreated()) _animSequencer->Create(true);
}

void MotionChainStep::Prepare() {
    if (_animSequencer) _animSequencer->Prepare();
}

Task<> MotionChainStep::Play(SkipOverride skipSettings, float speed, CancelToken token) {
    IsActive = true;
    if (_animSequencer) co_await PlaySequencer(skipSettings, speed * _playbackSpeed, token);
    IsActive = false;
}

Task<> MotionChainStep::PlaySequencer(SkipOverride skipSettings, float speed, CancelToken token) {
    if (skipSettings && skipSettings->SkipType == SkipType::FastForward) {
        co_await _animSequencer->PlayRoutine(_playDirection, speed * skipSettings->SpeedFactor(), token);
    } else if (skipSettings) {
        _animSequencer->TriggerFromEvent(_playDirection, speed);
        Skip(skipSettings);
    } else if (GetContinueMode() == ContinueMode::ContinueAfterTime) {
        _animSequencer->TriggerFromEvent(_playDirection, speed);
        while (!DidContinueInputOccur()) co_await NextFrame(token);
    } else {
        co_await _animSequencer->PlayRoutine(_playDirection, speed, token);
    }
}

void MotionChainStep::Skip(SkipOverride skipSettings) {
    if (std::exchange(IsSkipped, true) || !_animSequencer || !_animSequencer->IsPlaying()) return;
    const auto settings = skipSettings.value_or(OwnSkipSettings());
    ISequence& sequence = *_animSequencer->Sequence();
    if (settings.SkipType == SkipType::FastForward) return sequence.SetTimeScale(sequence.TimeScale() * settings.SpeedFactor());
    // Skipping a sequence jumps to its end, but one that plays backwards is heading for its start.
    if (sequence.IsBackwards()) return _animSequencer->Rewind(true);
    _animSequencer->Skip();
}

void MotionChainStep::Validate() {
    if (_animSequencer) _animSequencer->Settings.PlayOnRequestOnly();
}

void MotionChainStep::Reset() {
    if (_animSequencer) _animSequencer->Clean();
}
