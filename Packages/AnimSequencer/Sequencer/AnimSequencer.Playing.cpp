/*
 * Starts, stops, moves and skips the sequence. A play goes through ActivateOnBegin and then
 * BeginPlay, which create the sequence if it is missing; PlayBackwards goes straight to BeginPlay.
 * Jumps, PlayFromEnd and the tween of DOPosition share SetPosition, and both kinds of skip end in
 * SkipNow.
 */
#include "AnimSequencer/Sequencer/AnimSequencer.h"

#include "AnimSequencer/Abstraction/TweenFactoryProvider.h"

#include <utility>

void AnimSequencer::ActivateOnBegin() {
    if (!IsCreated()) Create(false);
    if (!Settings.ActivateOnBegin) return;
    // RunTriggers starts no play of its own while this is set. The old value is put back, so a
    // nested call doesn't clear it too early.
    const bool wasActivating = std::exchange(_isActivating, true);
    Object().SetActive(true);
    _isActivating = wasActivating;
}

ISequence& AnimSequencer::BeginPlay(float timeScale) {
    if (!IsCreated()) Create(false);
    _isSkipped = false;
    _sequence->SetTimeScale(timeScale);
    return *_sequence;
}

void AnimSequencer::PlayFromStart(float timeScale) {
    ActivateOnBegin();
    // The copy keeps the sequence alive should a listener drop it while it completes.
    if (const auto running = _sequence; running && running->IsPlaying()) {
        running->Complete(true);
        ActivateOnBegin();  // completing may have deactivated the object
    }
    BeginPlay(timeScale).Restart();
}

void AnimSequencer::PlayFromEnd(float timeScale) {
    ActivateOnBegin();
    SetPosition(_duration);
    BeginPlay(timeScale).PlayBackwards();
}

void AnimSequencer::PlayForward(float timeScale) {
    ActivateOnBegin();
    BeginPlay(timeScale).PlayForward();
}

// This neither activates the object nor jumps to the end: the sequence turns back from where it
// stands.
void AnimSequencer::PlayBackwards(float timeScale) { BeginPlay(timeScale).PlayBackwards(); }

void AnimSequencer::TriggerFromEvent(SequenceEventActions eventAction, float speed) {
    switch (eventAction) {
        case SequenceEventActions::PlayFromStart:
            return PlayFromStart(speed);
        case SequenceEventActions::PlayFromEnd:
            return PlayFromEnd(speed);
        case SequenceEventActions::PlayForward:
            return PlayForward(speed);
        case SequenceEventActions::PlayBackwards:
            return PlayBackwards(speed);
    }
}

// Returns without waiting if the trigger leaves nothing playing.
Task<> AnimSequencer::PlayRoutine(SequenceEventActions eventAction, float speed, CancelToken token) {
    TriggerFromEvent(eventAction, speed);
    while (IsPlaying()) co_await NextFrame(token);
}

void AnimSequencer::Pause() {
    if (_sequence) _sequence->Pause();
}

void AnimSequencer::Rewind(bool includeDelay) {
    if (const auto sequence = _sequence) sequence->Rewind(includeDelay);
}

void AnimSequencer::SetPosition(float seconds) {
    const auto sequence = _sequence;
    if (!sequence) return;
    // A jump poses only what it passes. The targets of later steps need the starting pose that a play would give them.
    if (Time() <= 0) Prepare();
    sequence->SetFullPosition(seconds);
}

// The tween runs from the current time and hands each value to SetPosition. Without a sequence
// there is no tween, and callers get null.
std::shared_ptr<ITweener> AnimSequencer::DOPosition(float position, float duration) {
    if (!_sequence) return nullptr;
    return TweenFactoryProvider::Instance().Factory().Virtual(*this, Time(), position, duration,
                                                              [this](float seconds) { SetPosition(seconds); });
}

void AnimSequencer::Skip(bool waitForEndOfLoop) {
    if (!_sequence || !_sequence->IsPlaying()) return;
    if (!waitForEndOfLoop) return SkipNow();
    // A second call replaces the wait of the first.
    _delayedSkip.Restart();
    SkipAtEndOfLoop(_delayedSkip).Forget();
}

void AnimSequencer::SkipNow() {
    _isSkipped = true;
    if (const auto sequence = _sequence) sequence->Complete(true);
}

Task<> AnimSequencer::SkipAtEndOfLoop(CancelToken token) {
    // With three loops and one completed, the wait is for the second to end; a single run waits
    // for its completion.
    const bool loops = _sequence->Loops() == LoopSettings::Endless || _sequence->Loops() > 1;
    const auto endOfLoop =
        loops ? _sequence->WaitForElapsedLoops(_sequence->CompletedLoops() + 1) : _sequence->WaitForCompletion();
    co_await endOfLoop.Until(token);
    Pause();
    SkipNow();
}
