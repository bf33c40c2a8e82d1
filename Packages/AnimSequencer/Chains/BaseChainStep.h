#pragma once
#include "AnimSequencer/Chains/SkipChainOverride.h"
#include "AnimSequencer/Events/AuthoredEvent.h"
#include "Canvas/Button.h"
#include "Scene/IFileReadListener.h"
#include "Scene/SceneObject.h"
#include "Tasks/Task.h"

#include <optional>

// One stage of a FlowChain. Its continue mode says what the chain waits for after it; its skip mode, what cuts it short.
class BaseChainStep : public Component, public IFileReadListener {
public:
    enum class ContinueMode { ContinueAutomatically, ContinueOnAnyInput, ContinueOnButton, ContinueOnEvent, ContinueAfterTime };
    enum class SkipMode { Unskippable, SkipOnAnyInput, SkipOnButton, SkipOnEvent };
    enum class SkipType { Immediate, FastForward };
    enum class PlaySteps { Creating, Preparing, Playing, Waiting, Finished };
    enum class TimerType { Scaled, Unscaled };
    struct SkipOverrideSettings {
        BaseChainStep::SkipType SkipType = BaseChainStep::SkipType::Immediate;
        float SkipSpeed = 0;

        // How much faster it then goes on. A speed of 0 would stop it for good, and counts as 1.
        float SpeedFactor() const { return SkipType == BaseChainStep::SkipType::FastForward && SkipSpeed > 0 ? SkipSpeed : 1; }
    };
    using SkipOverride = std::optional<SkipOverrideSettings>;

    AuthoredEvent OnPrepared;  // steps are prepared from the last to the first, before any plays
    AuthoredEvent OnStart;     // right before it plays
    AuthoredEvent OnFinish;    // after it has played and its continue rule has let the chain go on
    std::vector<Ref<SceneObject>> ActivateOnPlay, DeactivateOnPlay;

    bool IsActive = false;   // its play routine runs; Component::IsActive is something else
    bool IsSkipped = false;  // in this run

    virtual void Create() {}
    virtual void Prepare() {}  // gives the targets their starting pose
    virtual Task<> Play(SkipOverride skipSettings, float speed, CancelToken token) = 0;
    virtual void Skip(SkipOverride skipSettings) = 0;  // without an override, in the step's own way
    virtual void Validate() {}
    virtual void Reset() {}  // gives the targets their authored state

    // Input, from the buttons or from whoever else. A skip counts only while the step plays.
    virtual void SkipEvent() { _skipEvent |= _currentStep == PlaySteps::Playing; }
    virtual void ContinueEvent() { _continueEvent = true; }

    // For whoever plays the step.
    virtual void SetStep(PlaySteps step);
    virtual void SetupSceneObjects();
    virtual bool CanSkip() const { return IsActive && _skipMode != SkipMode::Unskippable; }
    virtual BaseChainStep* TryFindSkippableStep() { return CanSkip() ? this : nullptr; }
    virtual bool DidSkipInputOccur();
    virtual bool DidContinueInputOccur();

    PlaySteps CurrentStep() const { return _currentStep; }
    const SkipOverride& ActiveSkipSettings() const { return _activeSkipSettings; }
    bool AwaitInput() const { return _continueMode != ContinueMode::ContinueAutomatically; }
    ContinueMode GetContinueMode() const { return _continueMode; }
    void SetContinueMode(ContinueMode mode) { _continueMode = mode; }
    SkipMode GetSkipMode() const { return _skipMode; }
    const std::string& StepName() const { return _stepName; }
    std::string GetWaitDetails() const;  // " [Button]": what it waits for, for a debug display
    void CopySettingsFrom(const BaseChainStep& step);

    float GetTime() const;
    float GetTimeDelta() const;

    void OnFileRead() override;

protected:
    SkipOverrideSettings OwnSkipSettings() const { return {_skipType, _skipSpeed}; }

    SkipOverride _activeSkipSettings;  // only steps that hold others record it

private:
    void ListenToButtons();
    bool HasContinueDelayPassed() const;

    ContinueMode _continueMode = ContinueMode::ContinueAutomatically;
    float _continueDelay = 0;  // counts from the step's start, and holds only a motion step
    TimerType _timerType = TimerType::Scaled;
    Ref<Button> _continueButton;
    SkipMode _skipMode = SkipMode::Unskippable;
    Ref<Button> _skipButton;
    SkipType _skipType = SkipType::Immediate;
    Ref<SkipChainOverride> _skipChainOverride;
    float _skipSpeed = 3;
    std::string _stepName;

    PlaySteps _currentStep = PlaySteps::Creating;
    float _continueTimer = 0;
    bool _inputSetup = false, _skipEvent = false, _continueEvent = false;

    using Self = BaseChainStep;

public:
    using Serialised =
        Members<Self, &Self::_continueMode, &Self::_continueDelay, &Self::_timerType, &Self::_continueButton, &Self::_skipMode,
                &Self::_skipButton, &Self::_skipType, &Self::_skipChainOverride, &Self::_skipSpeed, &Self::_stepName,
                &Self::OnStart, &Self::OnFinish, &Self::OnPrepared, &Self::ActivateOnPlay, &Self::DeactivateOnPlay>;
};
