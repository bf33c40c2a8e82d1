#pragma once
#include "AnimSequencer/Chains/SkipChainOverride.h"
#include "AnimSequencer/Events/AuthoredEvent.h"
#include "Canvas/Button.h"
#include "Scene/IFileReadListener.h"
#include "Scene/SceneObject.h"
#include "Tasks/Task.h"

#include <optional>

class ChainRun;

// One stage of a FlowChain. Its continue mode says what the chain waits for after it; its skip mode, what cuts it short.
// A press does one thing: it starts a chain, skips a step, or continues after one.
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

    // What a kind of step does.
    virtual void Create() {}
    virtual void Prepare() {}  // gives the targets their starting pose
    virtual Task<> Play(SkipOverride skipSettings, float speed, ChainRun& run) = 0;
    // Without an override, in the step's own way. It is skipped once, but an immediate skip also cuts a fast-forward short.
    virtual void Skip(SkipOverride skipSettings) = 0;
    virtual void Validate() {}
    virtual void Reset() {}  // gives the targets their authored state

    // Input, from the buttons or from whoever else. A skip counts only while the step plays.
    virtual void SkipEvent();
    virtual void ContinueEvent();

    // For the run that plays the step, see ChainRun.h.
    virtual void BeginRun(std::shared_ptr<ChainRun> run);  // ends the one before
    virtual void SetupSceneObjects();
    // The step that the learner asks to skip in this frame: this one, or one that it holds.
    virtual BaseChainStep* TryFindSkippableStep();
    virtual bool CanSkip() const { return CurrentStep() == PlaySteps::Playing && _skipMode != SkipMode::Unskippable; }
    virtual bool DidSkipInputOccur();
    virtual bool DidContinueInputOccur();
    virtual bool IsSkipForbidden() const { return _skipChainOverride && !_skipChainOverride->CanSkip(); }

    // Null while no run plays the step.
    ChainRun* Run() const;
    PlaySteps CurrentStep() const;
    bool IsSkipped() const;
    SkipOverride ActiveSkipSettings() const;  // only steps that hold others record it
    bool AwaitInput() const { return _continueMode != ContinueMode::ContinueAutomatically; }
    ContinueMode GetContinueMode() const { return _continueMode; }
    void SetContinueMode(ContinueMode mode);
    SkipMode GetSkipMode() const { return _skipMode; }
    const std::string& StepName() const { return _stepName; }
    std::string GetWaitDetails() const;  // " [Button]": what it waits for, for a debug display
    void CopySettingsFrom(const BaseChainStep& step);

    float GetTime() const;
    float GetTimeDelta() const;

    void OnFileRead() override;

protected:
    SkipOverrideSettings OwnSkipSettings() const { return {_skipType, _skipSpeed}; }
    // False if this changes nothing, because the step is already skipped as fast.
    bool BeginSkip(const SkipOverrideSettings& settings);

private:
    bool IsClickMeant() const;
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

    std::shared_ptr<ChainRun> _run;

    using Self = BaseChainStep;

public:
    using Serialised =
        Members<Self, &Self::_continueMode, &Self::_continueDelay, &Self::_timerType, &Self::_continueButton, &Self::_skipMode,
                &Self::_skipButton, &Self::_skipType, &Self::_skipChainOverride, &Self::_skipSpeed, &Self::_stepName,
                &Self::OnStart, &Self::OnFinish, &Self::OnPrepared, &Self::ActivateOnPlay, &Self::DeactivateOnPlay>;
};
