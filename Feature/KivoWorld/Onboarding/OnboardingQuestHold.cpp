/*
 * Holds back the quests of the tutorial and, until the session grants the release, the offering of
 * quests as a whole. Every refresh works out all holds from the current flow and step.
 */
#include "Onboarding/OnboardingQuestHold.h"

#include "Content/DailyContentLoader.h"
#include "Onboarding/Flow/OnboardingFlowDefinition.h"
#include "Onboarding/IOnboardingSession.h"
#include "Quest/IQuestManager.h"

#include <algorithm>

OnboardingQuestHold::OnboardingQuestHold(IQuestManager& quests, IOnboardingSession& session, IDailyContentLoader& content)
    : _quests(quests), _session(session), _content(content) {
    quests.SetAvailabilityHeld(true);
    session.Changed.Subscribe(*this, [this] {
        // Session changes that come before the content must not lift the hold set above.
        if (_hasContent) Refresh();
    });
    content.ContentLoaded().Subscribe(*this, [this] {
        _hasContent = true;
        Refresh();
    });
}

// Releasing a quest may complete a step and so lead here again: the step is read anew each time.
void OnboardingQuestHold::Refresh() {
    const bool isGating = _session.IsActive() || _content.HasOnboardingContent();
    const auto& flow = _session.Flow();
    const auto questKeys = flow.QuestKeys();
    // Quests that the new flow no longer names are released, or they would stay held for good. The
    // new list is stored before the first release, as that may lead back here.
    for (const auto& quest : std::exchange(_previousQuestKeys, questKeys))
        if (std::ranges::count(questKeys, quest) == 0) _quests.SetQuestHeld(quest, false);
    for (const auto& step : flow.Steps())
        for (const auto& quest : step.QuestKeys)
            _quests.SetQuestHeld(quest, isGating && !flow.HasReached(_session.StepKey(), step.Key));
    _quests.SetAvailabilityHeld(isGating && !_session.Has(OnboardingCapability::QuestHoldRelease));
}
