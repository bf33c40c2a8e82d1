#pragma once
#include "AnimSequencer/Chains/BaseChainStep.h"
#include "Input/Input.h"

// One play of a chain, or of a step in it. All that is true only for so long stands here, and whatever goes on in the play holds
// this object's token. Stopping, resetting or playing the chain again drops it, and then nothing of it reaches the next play.
class ChainRun final : public Living {
public:
    using PlaySteps = BaseChainStep::PlaySteps;
    using SkipOverride = BaseChainStep::SkipOverride;

    // The number is shared by all parts of a chain's run.
    explicit ChainRun(const Input& input, std::shared_ptr<int> skippingPress = std::make_shared<int>(0));
    std::shared_ptr<ChainRun> NewPart() const { return MakeShared<ChainRun>(*this, _input, _skippingPress); }

    // Play a step as a part of this run, from its first event to its last. A failure is reported, and ends the step.
    Task<> PlayStep(Ref<BaseChainStep> step, SkipOverride skipSettings, float speed, bool awaitsInput);
    // Beside others. Once it is skipped, its continue rule and its last event are left out.
    Task<> LaunchStep(Ref<BaseChainStep> step, float speed);

    // A press of the learner does one thing. The one that started the chain or ended the step before, and one that has skipped
    // something, mean nothing to the step that now plays or waits.
    bool IsPressNew() const { return _input.PressCount() != _pressesBefore && _input.PressCount() != *_skippingPress; }
    bool WasPressed() const { return _input.WasPressed() && IsPressNew(); }
    void OnSkippedByPress() const { *_skippingPress = _input.PressCount(); }

    PlaySteps CurrentStep = PlaySteps::Preparing;
    float StartTime = 0;
    bool IsSkipped = false;
    bool SkipEvent = false, ContinueEvent = false;  // what has been asked for, and not yet been done

    // Of a chain, and of a step that holds others.
    Ref<BaseChainStep> ActiveStep;    // the one that it plays, if that is one at a time
    SkipOverride ActiveSkipSettings;  // how it skips them
    bool IsInterStepWaiting = false;  // before the next launch

private:
    ChainRun& Start(BaseChainStep& step) const;
    Task<> Perform(BaseChainStep& step, SkipOverride skipSettings, float speed, bool awaitsInput, bool isBesideOthers);

    const Input& _input;
    std::shared_ptr<int> _skippingPress;
    int _pressesBefore;
};
