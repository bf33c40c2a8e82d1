#include "AnimSequencer/Sequencer/AnimSequencer.h"

#include "AnimSequencer/Abstraction/TweenFactoryProvider.h"
#include "Maths/Numbers.h"

#include <cmath>
#include <utility>

namespace {

// Leaves room for the preparation, which runs at 0.
constexpr float FirstStepTime = 0.001f;
constexpr float CountedEndlessLoops = 10;

}  // namespace

void AnimSequencer::OnEnabled() {
    Subscribe(*this);
    RunTriggers(UIAnimSequencerSettings::ActivationTriggers::OnEnabled);
}

void AnimSequencer::OnDisabled() {
    using enum UIAnimSequencerSettings::DisableBehaviours;
    _delayedCaching.End();
    _delayedSkip.End();
    if (Settings.DisableBehaviour == Skip) this->Skip();
    if (Settings.DisableBehaviour == Rewind) this->Rewind(true);
    Unsubscribe(*this);
    Pause();
}

void AnimSequencer::OnDestroyed() {
    Settings.OnSequenceComplete.RemoveAllListeners();
    Settings.OnSequenceRewind.RemoveAllListeners();
    Settings.OnSequenceStart.RemoveAllListeners();
    if (!_sequence) return;
    DropSequence();
    EachStep([](auto& step) { step.OnDestroyed(); });
}

void AnimSequencer::RunTriggers(UIAnimSequencerSettings::ActivationTriggers moment) {
    const auto isNow = [moment](auto trigger) { return std::to_underlying(trigger) == std::to_underlying(moment); };
    if (isNow(Settings.Caching)) Cache(false);
    if (isNow(Settings.Creation) && !IsCreated()) AfterLayout(WhileActive(), [this] { Create(true); });

    // A play that is activating the object goes on in its own direction and at its own speed.
    if (!isNow(Settings.Activation) || _isActivating) return;
    if (Settings.LayoutGroupFrameDelay > 0 || !IsPlaying()) AfterLayout(WhileActive(), [this] { PlayFromStart(); });
}

void AnimSequencer::AfterLayout(const Lifetime& owner, std::function<void()> action) {
    if (Settings.LayoutGroupFrameDelay <= 0) return action();
    CallDelayed(Settings.LayoutGroupFrameDelay, std::move(action), owner).Forget();
}

Task<> AnimSequencer::CallDelayed(int frames, std::function<void()> action, CancelToken token) {
    for (int frame = 0; frame <= frames; ++frame) co_await NextFrame(token);
    action();
}

void AnimSequencer::Cache(bool force) {
    if (_isCached && !force) return;
    _delayedCaching.Restart();
    AfterLayout(_delayedCaching, [this] { DoCache(); });
}

void AnimSequencer::DoCache() {
    _delayedCaching.End();  // later it would take a pose of the animation for the original one
    EachStep([this](auto& step) {
        step.Initialise();
        step.Sequencer = this;
    });
    _resetMap.Clear();
    EachStep([this](auto& step) { step.Cache(_resetMap); });
    _isCached = true;
}

void AnimSequencer::Create(bool invokeReset) {
    if (!_isCached) DoCache();
    DropSequence();
    _sequence = TweenFactoryProvider::Instance().Factory().CreateSequence(*this);
    _sequence->SetAutoKill(false).SetUpdate(Settings.UpdateType, Settings.IsIndependentUpdate).Pause();

    if (Settings.DisableOnComplete && !_deactivation.IsActive())
        _deactivation = Settings.OnSequenceComplete.Subscribe(*this, [this] { Object().SetActive(false); });
    _sequence->OnStart([this] { Settings.OnSequenceStart.Raise(); });
    _sequence->OnComplete([this] { Settings.OnSequenceComplete.Raise(); });
    _sequence->OnRewind([this] { Settings.OnSequenceRewind.Raise(); });

    EstimateDurations();  // tells the steps their starts, by which the earliest one prepares each property
    _preparationMap.Clear();
    EachStep([this](auto& step) { step.Prepare(_preparationMap); });
    _preparationMap.PrependActions(*_sequence);

    const float oneLoop = LayOutSteps();
    _sequence->InsertCallback(oneLoop, [] {});  // a last step without actions takes its time too
    SetDurations(oneLoop);
    if (const auto& loops = Settings.LoopSettings; loops.Repeats()) _sequence->SetLoops(loops.LoopCount, loops.LoopType);
    _sequence->SetDelay(Settings.Delay);
    if (invokeReset) _resetMap.InvokeActions();
}

float AnimSequencer::LayOutSteps() {
    FlowTiming timing{.Time = FirstStepTime};
    float length = 0;
    EachStep([&](auto& step) {
        step.Perform(*_sequence, timing);
        if (step.Flow == AnimSequencerStep::FlowTypes::Independent) length = std::max(length, step.Delay + step.Duration);
    });
    return std::max(length, timing.Time + timing.Stride);
}

void AnimSequencer::SetDurations(float oneLoop) {
    const auto& loops = Settings.LoopSettings;
    const float count = !loops.Repeats()                           ? 1
                        : loops.LoopCount == LoopSettings::Endless ? CountedEndlessLoops
                                                                   : float(loops.LoopCount);
    _durationOneLoop = oneLoop + Settings.Delay;
    _duration = oneLoop * count + Settings.Delay;
}

void AnimSequencer::SetSequence(std::shared_ptr<ISequence> sequence) {
    if (sequence != _sequence) DropSequence();
    _sequence = std::move(sequence);
}

void AnimSequencer::DropSequence() {
    if (const auto sequence = std::exchange(_sequence, nullptr)) sequence->Kill(false);
}

void AnimSequencer::RestoreToOriginalState() {
    if (IsCreated()) _resetMap.InvokeActions();
}

void AnimSequencer::Clean() {
    if (!_sequence) return;
    _resetMap.InvokeActions();
    _resetMap.Clear();
    _preparationMap.Clear();
    _isCached = _isSkipped = false;
    DropSequence();
}

float AnimSequencer::ProgressOver(float seconds) const { return seconds > 0 ? std::fmod(Time() / seconds, 1.0f) : 0; }

bool AnimSequencer::HasArrived(bool atEnd) const {
    if (!atEnd) return Approximately(Time(), 0);
    // The duration counts the delay, which the position doesn't.
    return Approximately(Time(), _duration) || (_sequence && _sequence->IsComplete());
}
