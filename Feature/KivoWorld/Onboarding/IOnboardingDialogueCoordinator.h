#pragma once

// Opens the mascot's conversations during the first visit.
class IOnboardingDialogueCoordinator {
public:
    virtual ~IOnboardingDialogueCoordinator() = default;
    // The mascot will speak as soon as the learner is back in the town.
    virtual bool OpensConversationOnReturn() const = 0;
};
