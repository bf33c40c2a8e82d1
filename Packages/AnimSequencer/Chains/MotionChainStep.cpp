/*
 * Plays a sequencer as one step of a chain. Play has three ways: start the sequence and skip it at
 * once, start it and wait only for the continue rule, or await it to its end. Skip works on a
 * sequence that is already under way.
 */
#include "AnimSequencer/Chains/MotionChainStep.h"

#include "AnimSequencer/Chains/ChainRun.h"

void MotionChainStep::Create() {
    if (_animSequencer && !_animSequencer->IsCreated()) _animSequencer->Create(true);
}

void MotionChainStep::Prepare() {
    if (!_animSequencer) return;
    _animSequencer->Pause();  // an earlier run may have left it under way
    _animSequencer->Prepare();
}

Task<> MotionChainStep::Play(SkipOverride skipSettings, float speed, ChainRun& run) {
    if (!_animSequencer) co_return;
    speed *= _playbackSpeed;
    if (skipSettings && skipSettings->SkipType == SkipType::Immediate) {
        // Triggered first, because Skip leaves a sequencer alone that isn't playing.
        _animSequencer->TriggerFromEvent(_playDirection, speed);
        Skip(skipSettings);
    } else if (!skipSettings && GetContinueMode() == ContinueMode::ContinueAfterTime) {
        _animSequencer->TriggerFromEvent(_playDirection, speed);
        while (!DidContinueInputOccur()) co_await NextFrame(run.Ended());
    } else {
        // A skip known at the start goes into the speed, while a later one changes the time scale
        // in Skip. With _playbackSpeed 2, a speed of 1 and a factor of 4, the sequence plays at 8.
        co_await _animSequencer->PlayRoutine(_playDirection, speed * (skipSettings ? skipSettings->SpeedFactor() : 1),
                                             run.Ended());
    }
}

void MotionChainStep::Skip(SkipOverride skipSettings) {
    const auto settings = skipSettings.value_or(OwnSkipSettings());
    if (!BeginSkip(settings) || !_animSequencer || !_animSequencer->IsPlaying()) return;
    ISequence& sequence = *_animSequencer->Sequence();
    // Multiplied, so that the speed it was started with still counts: a time scale of 2 and a
    // factor of 3 give 6.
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
