#pragma once
#include "Messaging/Event.h"
#include "Onboarding/Flow/OnboardingCapability.h"

#include <string>

class OnboardingFlowDefinition;

// How far the learner has come in the first visit. Steps only move forward.
class IOnboardingSession {
public:
    virtual ~IOnboardingSession() = default;

    virtual bool IsActive() const = 0;  // for the whole launch, also after the last step
    virtual const OnboardingFlowDefinition& Flow() const = 0;
    virtual std::string StepKey() const = 0;
    Event<> Changed;

    // Granted by the present step or an earlier one, whether or not the onboarding is active.
    virtual bool Has(OnboardingCapability capability) const = 0;
    bool Withholds(OnboardingCapability capability) const { return IsActive() && !Has(capability); }
    virtual bool KivoHasSomethingToSay() const = 0;
    virtual bool StartsKivoDialogueAutomatically() const = 0;
    virtual bool IsQuestCompleted(const std::string& questKey) const = 0;
    virtual bool IsQuestServed(const std::string& questKey) const = 0;  // the day's content has it

    virtual void CompleteStep(const std::string& key) = 0;
    virtual void RestoreServerStep(const std::string& key) = 0;
};
