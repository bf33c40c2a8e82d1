#pragma once
#include "AnimSequencer/Chains/ChainRules.h"

// A step that holds others. It passes a skip on to those that play, and plays the rest under the same skip.
class MultiChainStep : public BaseChainStep {
public:
    ChainSteps Steps;

    void Create() override { CreateSteps(Steps); }
    void Prepare() override { PrepareSteps(Steps, Run()); }
    void Reset() override { ResetSteps(Steps); }
    void Validate() override;
    void Skip(SkipOverride skipSettings) override;

    bool IsImmediateSkipping() const {
        const auto skip = ActiveSkipSettings();
        return skip && skip->SkipType == SkipType::Immediate;
    }
    // The frame's time, faster while it fast-forwards.
    float GetEffectiveTimeDelta() const;

    using Serialised = Extends<MultiChainStep, BaseChainStep, &MultiChainStep::Steps>;

protected:
    static void TakeOverSkip(SkipOverride skipSettings, ChainRun& run);
};
