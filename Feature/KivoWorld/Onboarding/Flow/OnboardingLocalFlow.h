#pragma once
#include <memory>

class OnboardingFlowDefinition;

// The flow that is in force when the day's content brings none.
struct OnboardingLocalFlow {
    static const std::shared_ptr<const OnboardingFlowDefinition>& Definition();
};
