#pragma once
#include "Tasks/Living.h"

#include <string>
#include <vector>

class IDailyContentLoader;
class IOnboardingSession;
class IQuestManager;

// Keeps each quest of the tutorial back until its step. Before the content has come nobody knows whether there is a tutorial, so
// no quest is offered at all.
class OnboardingQuestHold final : public Living {
public:
    OnboardingQuestHold(IQuestManager& quests, IOnboardingSession& session, IDailyContentLoader& content);

private:
    void Refresh();

    IQuestManager& _quests;
    const IOnboardingSession& _session;
    const IDailyContentLoader& _content;
    bool _hasContent = false;
    std::vector<std::string> _previousQuestKeys;  // of the flow at the last refresh
};
