/*
 * Takes a sequencer from its steps to a running animation. Cache compiles the steps into
 * _compiled, Create builds a paused _sequence from that, and the play methods create what is
 * missing, may activate the object and then start it. OnEnabled runs these stages as the settings
 * ask, perhaps some frames later, and OnDisabled calls off what still waits. Restoring the targets
 * needs both _compiled and _sequence, so it has to come before either is replaced or dropped.
 */
#include "AnimSequencer/Sequencer/AnimSequencer.h"

#include "AnimSequencer/Abstraction/TweenFactoryProvider.h"
#include "AnimSequencer/Sequencer/CompiledSteps.h"
#include "AnimSequencer/Sequencer/SequencerEvents.h"

#include <cmath>
#include <limits>
#include <utility>

namespace {

// An endless sequence counts as this many loops where a finite duration is needed.
constexpr float CountedEndlessLoops = 10;

}  // namespace

void AnimSequencer::OnEnabled() {
    SequencerEvents::Subscribe(*this);
    RunTriggers(UIAnimSequencerSettings::ActivationTriggers::OnEnabled);
}

void AnimSequencer::OnDisabled() {
    using enum UIAnimSequencerSettings::DisableBehaviours;
    // Waiting work is called off first, so that no delayed creation, play, caching or skip runs on
    // a disabled object.
    _triggers.Restart();
    _delayedCaching.End();
    _delayedSkip.End();
    // The enumerators hide the methods of the same names here, hence this->.
    if (Settings.DisableBehaviour == Skip) this->Skip();
    if (Settings.DisableBehaviour == Rewind) this->Rewind(true);
    SequencerEvents::Unsubscribe(*this);
    Pause();
}

void AnimSequencer::OnDestroyed() {
    // The listeners go first, so dropping the sequence reaches none of them.
    Settings.OnSequenceComplete.RemoveAllListeners();
    Settings.OnSequenceRewind.RemoveAllListeners();
    Settings.OnSequenceStart.RemoveAllListeners();
    if (!_sequence) return;
    DropSequence();
    if (_compiled) _compiled->OnDestroyed();
}

void AnimSequencer::RunTriggers(UIAnimSequencerSettings::ActivationTriggers moment) {
    // Moments are compared by number, so the enums of the settings have to number them alike.
    const auto isNow = [moment](auto trigger) { return std::to_underlying(trigger) == std::to_underlying(moment); };
    if (isNow(Settings.Caching)) Cache(false);
    if (isNow(Settings.Creation) && !IsCreated()) AfterLayout(_triggers, [this] { Create(true); });

    // A play that is activating the object goes on in its own direction and at its own speed.
    if (!isNow(Settings.Activation) || _isActivating) return;
    // Without a frame delay, a sequence that is already playing is left alone.
    if (Settings.LayoutGroupFrameDelay > 0 || !IsPlaying()) AfterLayout(_triggers, [this] { PlayFromStart(); });
}

// Without a delay the action has run by the time this returns. Otherwise it waits, and ending or
// restarting the owner calls it off.
void AnimSequencer::AfterLayout(const Lifetime& owner, std::function<void()> action) {
    if (Settings.LayoutGroupFrameDelay <= 0) return action();
    CallDelayed(Settings.LayoutGroupFrameDelay, std::move(action), owner).Forget();
}

Task<> AnimSequencer::CallDelayed(int frames, std::function<void()> action, CancelToken token) {
    for (int frame = 0; frame <= frames; ++frame) co_await NextFrame(token);
    action();
}

// Call this for each round of edits: a kept reference changes the steps without marking the cache
// as stale.
AnimSequencer::StepList& AnimSequencer::EditSteps() {
    _isCached = false;
    return _steps;
}

void AnimSequencer::Cache(bool force) {
    if (_isCached && !force) return;
    // A Create that comes during the delay then does the caching itself, and DoCache ends this
    // wait.
    _isCached = false;
    _delayedCaching.Restart();
    AfterLayout(_delayedCaching, [this, force] {
        if (!force) RestoreToOriginalState();  // so that changed steps record that, and no pose of the animation
        DoCache();
    });
}

void AnimSequencer::DoCache() {
    _delayedCaching.End();  // later it would take a pose of the animation for the original one
    _compiled = std::make_shared<CompiledSteps>(*this, _steps);
    _isCached = true;
}

void AnimSequencer::Create(bool invokeReset) {
    if (!_isCached) {
        // DoCache takes the targets' present state as the original one, so an earlier animation is
        // undone first.
        RestoreToOriginalState();
        DoCache();
    }
    DropSequence();
    const auto sequence = TweenFactoryProvider::Instance().Factory().CreateSequence(*this);
    // The sequence has to outlive its completion, as it can be restarted, rewound and played
    // backwards afterwards.
    sequence->SetAutoKill(false).SetUpdate(Settings.UpdateType, Settings.IsIndependentUpdate).Pause();

    // This subscription outlives the sequence, so creating another one must not add a second.
    if (Settings.DisableOnComplete && !_deactivation.IsActive())
        _deactivation = Settings.OnSequenceComplete.Subscribe(*this, [this] { Object().SetActive(false); });
    sequence->OnStart([this] { Settings.OnSequenceStart.Raise(); });
    sequence->OnComplete([this] { Settings.OnSequenceComplete.Raise(); });
    sequence->OnRewind([this] { Settings.OnSequenceRewind.Raise(); });

    SetDurations(_compiled->Compile(*sequence));
    if (const auto& loops = Settings.LoopSettings; loops.Repeats()) sequence->SetLoops(loops.LoopCount, loops.LoopType);
    sequence->SetDelay(Settings.Delay);
    // Set before the reset, which does nothing without a sequence.
    _sequence = sequence;
    if (invokeReset) RestoreToOriginalState();
}

void AnimSequencer::EstimateDurations() { SetDurations(CompiledSteps::EstimateTimes(_steps)); }

void AnimSequencer::SetDurations(float oneLoop) {
    const auto& loops = Settings.LoopSettings;
    const float count = !loops.Repeats()                           ? 1
                        : loops.LoopCount == LoopSettings::Endless ? CountedEndlessLoops
                                                                   : float(loops.LoopCount);
    // A loop of 2 seconds after a delay of 1, run three times, gives 3 and 7; endless loops give
    // 21. The delay counts once, not per loop.
    _durationOneLoop = oneLoop + Settings.Delay;
    _duration = oneLoop * count + Settings.Delay;
}

// With a delay of 0.5, 2.5 seconds leave a loop of 2, so a time of 3 is 1.5 loops and gives 0.5. A
// whole number of loops gives 0.
float AnimSequencer::ProgressOver(float seconds) const {
    seconds -= Settings.Delay;
    if (seconds <= 0) return 0;
    const float loops = Time() / seconds;
    return std::max(loops - std::floor(loops + 1e-5f), 0.0f);  // rounding must not leave it just below the end
}

void AnimSequencer::SetSequence(std::shared_ptr<ISequence> sequence) {
    // Setting the same sequence again must not kill it.
    if (sequence != _sequence) DropSequence();
    _sequence = std::move(sequence);
}

void AnimSequencer::DropSequence() {
    _delayedSkip.End();
    // The member is emptied before the kill, so code that runs during it finds no sequence.
    if (const auto sequence = std::exchange(_sequence, nullptr)) sequence->Kill(false);
}

void AnimSequencer::Prepare() {
    // The copy keeps the steps alive even if _compiled is replaced meanwhile.
    if (const auto steps = _compiled) steps->PrepareTargets();
}

void AnimSequencer::RestoreToOriginalState() {
    if (const auto steps = _compiled; steps && _sequence) steps->RestoreTargets();
}

void AnimSequencer::Clean() {
    if (!_sequence) return;
    RestoreToOriginalState();
    _compiled = nullptr;
    _isCached = _isSkipped = false;
    DropSequence();
}

void AnimSequencer::ActivateOnBegin() {
    // Created before the activation, so that triggers set off by enabling find a sequence and
    // don't create another.
    if (!IsCreated()) Create(false);
    if (!Settings.ActivateOnBegin) return;
    // RunTriggers checks this flag and leaves the start to the play in progress.
    const bool wasActivating = std::exchange(_isActivating, true);
    Object().SetActive(true);
    _isActivating = wasActivating;
}

ISequence& AnimSequencer::BeginPlay(float timeScale) {
    // PlayBackwards comes here directly, and a listener may have dropped the sequence since
    // ActivateOnBegin.
    if (!IsCreated()) Create(false);
    // A skip still waiting from an earlier play would cut this one short.
    _delayedSkip.End();
    _isSkipped = false;
    _sequence->SetTimeScale(timeScale);
    return *_sequence;
}

void AnimSequencer::PlayFromStart(float timeScale) {
    ActivateOnBegin();
    if (const auto running = _sequence; running && running->IsPlaying()) {
        running->Complete(true);
        ActivateOnBegin();  // completing may have deactivated the object
    }
    BeginPlay(timeScale).Restart();
}

void AnimSequencer::PlayFromEnd(float timeScale) {
    ActivateOnBegin();
    // The jump comes before BeginPlay, so the sequence has its end pose when it starts to run
    // backwards.
    JumpToEnd();
    BeginPlay(timeScale).PlayBackwards();
}

void AnimSequencer::PlayForward(float timeScale) {
    ActivateOnBegin();
    BeginPlay(timeScale).PlayForward();
}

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
    // Moving the sequence can run callbacks that drop it; the copy keeps it alive until the call
    // returns.
    const auto sequence = _sequence;
    if (!sequence) return;
    // A jump poses only what it passes. The targets of later steps need the starting pose that a play would give them.
    if (Time() <= 0) Prepare();
    sequence->SetFullPosition(seconds);
}

void AnimSequencer::JumpToEnd() {
    if (!_sequence) return;
    const float oneLoop = _sequence->Length();
    // A sequence with an end is sent as far as a float goes and left to stop at that end.
    if (_sequence->Loops() != LoopSettings::Endless && std::isfinite(oneLoop))
        return SetPosition(std::numeric_limits<float>::max());
    constexpr float Hair = 1e-4f;  // at its very end a loop already shows the start of the next
    // A loop of 2 seconds without delay gives 19.9999, just inside the tenth loop. The smaller
    // length is taken because the sequence's own may be infinite.
    SetPosition(std::min(oneLoop, _durationOneLoop) * CountedEndlessLoops - Hair);
}

std::shared_ptr<ITweener> AnimSequencer::DOPosition(float position, float duration) {
    if (!_sequence) return nullptr;
    return TweenFactoryProvider::Instance().Factory().Virtual(*this, Time(), position, duration,
                                                              [this](float seconds) { SetPosition(seconds); });
}

void AnimSequencer::Skip(bool waitForEndOfLoop) {
    if (!_sequence || !_sequence->IsPlaying()) return;
    if (!waitForEndOfLoop) return SkipNow();
    // Restarting ends an earlier wait, so at most one delayed skip is pending.
    _delayedSkip.Restart();
    SkipAtEndOfLoop(_delayedSkip).Forget();
}

void AnimSequencer::SkipNow() {
    // Completing can call listeners, and they find the flag already set.
    _isSkipped = true;
    if (const auto sequence = _sequence) sequence->Complete(true);
}

Task<> AnimSequencer::SkipAtEndOfLoop(CancelToken token) {
    // Skip has made sure that there is a sequence. In the second of three loops one is completed,
    // so the wait is for two; without loops it is for the completion.
    const bool loops = _sequence->Loops() == LoopSettings::Endless || _sequence->Loops() > 1;
    const auto endOfLoop =
        loops ? _sequence->WaitForElapsedLoops(_sequence->CompletedLoops() + 1) : _sequence->WaitForCompletion();
    co_await endOfLoop.Until(token);
    Pause();
    SkipNow();
}
