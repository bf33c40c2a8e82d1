#pragma once
#include "Messaging/Event.h"

#include <string>

class IOnboardingFlow;

// What the steps of the first visit grant, as bits.
enum class OnboardingCapability {
    None = 0,
    WorldLevelBar = 1,
    QuestButton = 2,
    CafeHoldRelease = 4,         // the cafe may be revealed
    LocatorOverrideRelease = 8,  // characters go back to their own spots
    QuestHoldRelease = 16,       // every quest may be offered
};

// How far the learner has come in the first visit.
class IOnboardingSession {
public:
    virtual ~IOnboardingSession() = default;

    virtual bool IsActive() const = 0;
    virtual const IOnboardingFlow& Flow() const = 0;
    virtual std::string StepKey() const = 0;
    Event<> Changed;

    // Granted by the present step or an earlier one, whether or not the onboarding is active.
    virtual bool Has(OnboardingCapability capability) const = 0;
    virtual bool KivoHasSomethingToSay() const = 0;
    virtual bool StartsKivoDialogueAutomatically() const = 0;
    virtual bool IsQuestCompleted(const std::string& questKey) const = 0;
    virtual bool IsQuestServed(const std::string& questKey) const = 0;  // the day's content has it

    virtual void CompleteStep(const std::string& key) = 0;
    virtual void RestoreServerStep(const std::string& key) = 0;
};
