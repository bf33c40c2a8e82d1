/*
 * Turns clicks, presses and outside calls into requests on the current run, and lets the skip and
 * continue modes decide what becomes of them. SkipEvent() and ContinueEvent() only set a flag;
 * DidSkipInputOccur() and DidContinueInputOccur() are polled and act on it. BeginRun() has to come
 * first: without a live run the step counts as Creating and drops both requests. What is true for
 * one play stands in the run, so a new run starts with none of it.
 */
#include "AnimSequencer/Chains/BaseChainStep.h"

#include "AnimSequencer/Chains/ChainRules.h"
#include "Common/Errors.h"
#include "Runtime/Engine.h"

#include <cmath>
#include <utility>

#include <fmt/format.h>

void BaseChainStep::OnFileRead() {
    // Without this check the step would go on at once, since DidContinueInputOccur() takes a
    // missing button for a destroyed one.
    if (_continueMode == ContinueMode::ContinueOnButton && !_continueButton)
        throw JsonError("ContinueOnButton needs a \"continueButton\"");
    if (_skipMode == SkipMode::SkipOnButton && !_skipButton) throw JsonError("SkipOnButton needs a \"skipButton\"");
    Validate();
}

void BaseChainStep::SetContinueMode(ContinueMode mode) {
    if (mode == ContinueMode::ContinueOnButton && !_continueButton)
        throw InvalidOperation("The step on " + Object().Name + " has no button to continue on");
    _continueMode = mode;
}

// A run that has been ended counts as none, even while the step still holds it.
ChainRun* BaseChainStep::Run() const { return _run && _run->GetLife()->IsAlive() ? _run.get() : nullptr; }

BaseChainStep::PlaySteps BaseChainStep::CurrentStep() const { return Run() ? Run()->CurrentStep : PlaySteps::Creating; }

bool BaseChainStep::IsSkipped() const { return Run() && Run()->IsSkipped; }

BaseChainStep::SkipOverride BaseChainStep::ActiveSkipSettings() const { return Run() ? Run()->ActiveSkipSettings : std::nullopt; }

void BaseChainStep::BeginRun(std::shared_ptr<ChainRun> run) {
    // Ended explicitly, because others may still share the old run and would otherwise take it for
    // live.
    if (_run) _run->GetLife()->End();
    _run = std::move(run);
    // Both buttons are subscribed whatever the modes are. Each click checks the mode afresh, so
    // SetContinueMode() also works during a run.
    if (_skipButton)
        _skipButton->Clicked.Subscribe(*_run, [this] {
            if (_skipMode == SkipMode::SkipOnButton && IsClickMeant()) SkipEvent();
        });
    if (_continueButton)
        _continueButton->Clicked.Subscribe(*_run, [this] {
            // One button may serve both purposes; a click that has just asked for a skip must not
            // continue as well.
            const bool hasJustSkipped = _continueButton == _skipButton && _run->SkipEvent;
            if (_continueMode == ContinueMode::ContinueOnButton && IsClickMeant() && !hasJustSkipped) ContinueEvent();
        });
}

// Relies on the order of PlaySteps, which puts Creating and Preparing before Playing. Passing the
// first test also proves that _run isn't null.
bool BaseChainStep::IsClickMeant() const { return CurrentStep() >= PlaySteps::Playing && _run->IsPressNew(); }

void BaseChainStep::SetupSceneObjects() {
    // An object in both lists ends up inactive, since deactivation comes second.
    SetAllActive(ActivateOnPlay, true);
    SetAllActive(DeactivateOnPlay, false);
}

void BaseChainStep::SkipEvent() {
    if (CurrentStep() == PlaySteps::Playing) Run()->SkipEvent = true;
}

void BaseChainStep::ContinueEvent() {
    // Taken in every phase of a live run: an event that arrives while the step still plays is
    // kept, and lets it go on once it is asked.
    if (Run()) Run()->ContinueEvent = true;
}

bool BaseChainStep::BeginSkip(const SkipOverrideSettings& settings) {
    // The exchange marks the step as skipped and yields its earlier state. A first skip gives
    // true, a second fast-forward false, a second immediate one true.
    return Run() && (!std::exchange(Run()->IsSkipped, true) || settings.SkipType == SkipType::Immediate);
}

BaseChainStep* BaseChainStep::TryFindSkippableStep() {
    // A press on one that can't go faster is left to the others.
    const bool isSkippedAsFast = IsSkipped() && _skipType == SkipType::FastForward;
    // DidSkipInputOccur() comes last because it uses up the request; a step that fails the earlier
    // tests leaves it untouched.
    return CanSkip() && !isSkippedAsFast && DidSkipInputOccur() ? this : nullptr;
}

bool BaseChainStep::DidSkipInputOccur() {
    if (!Run() || IsSkipForbidden()) return false;  // the input is kept for later
    switch (_skipMode) {
        case SkipMode::Unskippable:
            // The assignment is also the result: the request is dropped.
            return _run->SkipEvent = false;
        case SkipMode::SkipOnAnyInput:
            // A press becomes the same request as a click or an event, so it too counts only while
            // the step plays.
            if (_run->WasPressed()) SkipEvent();
            [[fallthrough]];
        case SkipMode::SkipOnButton:
        case SkipMode::SkipOnEvent:
            // Reading clears the request, so that it skips once.
            return std::exchange(_run->SkipEvent, false);
    }
    ThrowModeNotImplemented("skipMode", std::to_underlying(_skipMode));
}

bool BaseChainStep::DidContinueInputOccur() {
    switch (_continueMode) {
        case ContinueMode::ContinueAutomatically:
            return true;
        case ContinueMode::ContinueOnAnyInput:
            return CurrentStep() == PlaySteps::Waiting && (_run->WasPressed() || _run->ContinueEvent);
        case ContinueMode::ContinueOnButton:
            if (!_continueButton) return true;  // it has been destroyed
            [[fallthrough]];
        case ContinueMode::ContinueOnEvent:
            return Run() && _run->ContinueEvent;
        case ContinueMode::ContinueAfterTime:
            return HasContinueDelayPassed();
    }
    ThrowModeNotImplemented("continueMode", std::to_underlying(_continueMode));
}

bool BaseChainStep::HasContinueDelayPassed() const {
    if (!Run()) return true;
    const float passed = GetTime() - _run->StartTime;
    // With a delay of 6 and a skip speed of 3, the wait is over after 2 seconds.
    if (const auto& skip = _run->ActiveSkipSettings; skip && skip->SkipType == SkipType::FastForward && skip->SkipSpeed > 0)
        return passed > _continueDelay / skip->SkipSpeed;
    // Otherwise the delay holds only a step that is still playing and not skipped; one that
    // already waits passes at once.
    return _run->CurrentStep != PlaySteps::Playing || _run->IsSkipped || passed > _continueDelay;
}

float BaseChainStep::GetTime() const {
    // StartTime is read through this as well, so that both ends of the delay lie on the same
    // clock.
    return float(GetEngine().Get<Loop>().Time().At(_timerType == TimerType::Unscaled ? Clock::Unscaled : Clock::Game));
}

float BaseChainStep::GetTimeDelta() const { return GetEngine().Get<Loop>().Time().Delta(); }

std::string BaseChainStep::GetWaitDetails() const {
    if (CurrentStep() != PlaySteps::Waiting) return "";
    switch (_continueMode) {
        case ContinueMode::ContinueOnAnyInput:
            return " [Input]";
        case ContinueMode::ContinueOnButton:
            return " [Button]";
        case ContinueMode::ContinueOnEvent:
            return " [Event]";
        case ContinueMode::ContinueAfterTime: {
            // Shown in tenths: 1.26 seconds left give 1.3, and a delay that is over gives 0.
            const float remaining = std::max(_run->StartTime + _continueDelay - GetTime(), 0.0f);
            return fmt::format(" [T:{}]", std::round(remaining * 10) / 10);
        }
        default:
            return "";
    }
}

// The run and _skipChainOverride are not copied; this step keeps its own.
void BaseChainStep::CopySettingsFrom(const BaseChainStep& step) {
    _continueMode = step._continueMode;
    _continueDelay = step._continueDelay;
    _timerType = step._timerType;
    _continueButton = step._continueButton;
    _skipMode = step._skipMode;
    _skipButton = step._skipButton;
    _skipType = step._skipType;
    _skipSpeed = step._skipSpeed;
    _stepName = step._stepName;
    OnStart = step.OnStart;
    OnFinish = step.OnFinish;
    OnPrepared = step.OnPrepared;
    ActivateOnPlay = step.ActivateOnPlay;
    DeactivateOnPlay = step.DeactivateOnPlay;
}
