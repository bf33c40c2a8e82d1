#pragma once
#include "AnimSequencer/Chains/ConfigurableWaiter.h"
#include "AnimSequencer/Chains/MultiChainStep.h"

// Launches its steps one by one and lets them play side by side. It ends when all that weren't skipped have finished.
class ParallelChainStep final : public MultiChainStep {
public:
    bool IsInterStepWaiting() const { return Run() && Run()->IsInterStepWaiting; }
    float GetTotalStaggerDelay() const;

    Task<> Play(SkipOverride skipSettings, float speed, ChainRun& run) override;
    BaseChainStep* TryFindSkippableStep() override;
    void ContinueEvent() override;  // launches the next step if that waits for an event
    void OnFileRead() override;

private:
    Task<> WaitBeforeLaunch(float speed, ChainRun& run);

    float _staggerDelay = 0;     // older files have it in place of a timed wait
    float _hasteMultiplier = 1;  // each step plays this much faster than the one before, and waits this much less
    ConfigurableWaiter _interStepWait;
    bool _interStepWaitBeforeFirst = false;

    using Self = ParallelChainStep;

public:
    using Serialised = Extends<Self, MultiChainStep, &Self::_staggerDelay, &Self::_hasteMultiplier, &Self::_interStepWait,
                               &Self::_interStepWaitBeforeFirst>;
};
