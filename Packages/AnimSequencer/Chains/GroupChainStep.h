#pragma once
#include "AnimSequencer/Chains/MultiChainStep.h"

// Plays its steps one after the other, with a pause after each.
class GroupChainStep final : public MultiChainStep {
public:
    Ref<BaseChainStep> ActiveStep() const { return Run() ? Run()->ActiveStep : nullptr; }

    Task<> Play(SkipOverride skipSettings, float speed, ChainRun& run) override;
    BaseChainStep* TryFindSkippableStep() override;
    // A step that can't be skipped now keeps its group from being skipped.
    bool IsSkipForbidden() const override;

private:
    Task<> Pause(ChainRun& run);

    float _delayBetween = 0;

public:
    using Serialised = Extends<GroupChainStep, MultiChainStep, &GroupChainStep::_delayBetween>;
};
