#include "AnimSequencer/Chains/BaseChainStep.h"

#include "AnimSequencer/Chains/ChainRules.h"
#include "Runtime/Engine.h"

#include <cmath>
#include <utility>

#include <fmt/format.h>

void BaseChainStep::OnFileRead() {
    if (_continueMode == ContinueMode::ContinueOnButton && !_continueButton)
        throw JsonError("ContinueOnButton needs a \"continueButton\"");
    if (_skipMode == SkipMode::SkipOnButton && !_skipButton) throw JsonError("SkipOnButton needs a \"skipButton\"");
    Validate();
}

void BaseChainStep::SetStep(PlaySteps step) {
    _currentStep = step;
    if (step == PlaySteps::Preparing) {
        IsActive = IsSkipped = _continueEvent = false;
        _activeSkipSettings.reset();
        ListenToButtons();
    } else if (step == PlaySteps::Playing) {
        _skipEvent = false;
        _continueTimer = GetTime();
        SetupSceneObjects();
    }
}

void BaseChainStep::ListenToButtons() {
    if (std::exchange(_inputSetup, true)) return;
    if (_continueMode == ContinueMode::ContinueOnButton) _continueButton->Clicked.Subscribe(*this, [this] { ContinueEvent(); });
    if (_skipMode == SkipMode::SkipOnButton) _skipButton->Clicked.Subscribe(*this, [this] { SkipEvent(); });
}

void BaseChainStep::SetupSceneObjects() {
    SetAllActive(ActivateOnPlay, true);
    SetAllActive(DeactivateOnPlay, false);
}

bool BaseChainStep::DidSkipInputOccur() {
    if (_skipChainOverride && !_skipChainOverride->CanSkip()) return false;  // the input is kept for later
    switch (_skipMode) {
        case SkipMode::Unskippable:
            return _skipEvent = false;
        case SkipMode::SkipOnAnyInput:
            if (WasPrimaryPointerPressed(*this)) SkipEvent();
            [[fallthrough]];
        case SkipMode::SkipOnButton:
        case SkipMode::SkipOnEvent:
            return std::exchange(_skipEvent, false);
    }
    ThrowModeNotImplemented("skipMode", std::to_underlying(_skipMode));
}

bool BaseChainStep::DidContinueInputOccur() {
    switch (_continueMode) {
        case ContinueMode::ContinueAutomatically:
            return true;
        case ContinueMode::ContinueOnAnyInput:
            return _currentStep == PlaySteps::Waiting && (WasPrimaryPointerPressed(*this) || _continueEvent);
        case ContinueMode::ContinueOnButton:
        case ContinueMode::ContinueOnEvent:
            return _continueEvent;
        case ContinueMode::ContinueAfterTime:
            return HasContinueDelayPassed();
    }
    ThrowModeNotImplemented("continueMode", std::to_underlying(_continueMode));
}

bool BaseChainStep::HasContinueDelayPassed() const {
    if (const auto& skip = _activeSkipSettings; skip && skip->SkipType == SkipType::FastForward && skip->SkipSpeed > 0)
        return GetTime() > _continueTimer + _continueDelay / skip->SkipSpeed;
    return !IsActive || IsSkipped || GetTime() > _continueTimer + _continueDelay;
}

float BaseChainStep::GetTime() const {
    return float(GetEngine().Get<Loop>().Time().At(_timerType == TimerType::Unscaled ? Clock::Unscaled : Clock::Game));
}

float BaseChainStep::GetTimeDelta() const { return GetEngine().Get<Loop>().Time().Delta(); }

std::string BaseChainStep::GetWaitDetails() const {
    if (_currentStep != PlaySteps::Waiting) return "";
    switch (_continueMode) {
        case ContinueMode::ContinueOnAnyInput:
            return " [Input]";
        case ContinueMode::ContinueOnButton:
            return " [Button]";
        case ContinueMode::ContinueOnEvent:
            return " [Event]";
        case ContinueMode::ContinueAfterTime: {
            const float remaining = std::max(_continueTimer + _continueDelay - GetTime(), 0.0f);
            return fmt::format(" [T:{}]", std::round(remaining * 10) / 10);
        }
        default:
            return "";
    }
}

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
