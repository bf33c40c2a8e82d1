#pragma once
#include "AnimSequencer/Chains/BaseChainStep.h"

// Lets time pass. A skip of either type ends it.
class WaitChainStep final : public BaseChainStep {
public:
    float WaitDuration = 1;

    Task<> Play(SkipOverride skipSettings, float speed, ChainRun& run) override;
    void Skip(SkipOverride) override { BeginSkip({}); }

    using Serialised = Extends<WaitChainStep, BaseChainStep, &WaitChainStep::WaitDuration>;
};
