#pragma once
#include "AnimSequencer/Chains/BaseChainStep.h"

// Lets time pass. A skip of either type ends it.
class WaitChainStep final : public BaseChainStep {
public:
    float WaitDuration = 1;

    Task<> Play(SkipOverride skipSettings, float speed, CancelToken token) override;
    void Skip(SkipOverride) override { IsSkipped = true; }

    using Serialised = Extends<WaitChainStep, BaseChainStep, &WaitChainStep::WaitDuration>;
};
