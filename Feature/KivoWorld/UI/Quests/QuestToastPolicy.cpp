/*
 * Finds quests by key in a list that the caller owns and judges from their state whether a toast
 * still applies. A key that isn't in the list counts as neither completed nor in need of a
 * reminder.
 */
#include "UI/Quests/QuestToastPolicy.h"

#include <algorithm>

const QuestEntry* QuestToastPolicy::TryFindQuest(const Quests& quests, const std::string& questKey) {
    // The first match wins. The pointer leads into the caller's vector, so it is good only until
    // that vector changes or goes away.
    const auto found = std::ranges::find(quests, questKey, &QuestEntry::QuestKey);
    return found == quests.end() ? nullptr : &*found;
}

bool QuestToastPolicy::IsQuestCompleted(const Quests& quests, const std::string& questKey) {
    const QuestEntry* quest = TryFindQuest(quests, questKey);
    return quest && quest->State == QuestState::Completed;
}

bool QuestToastPolicy::IsReminderStillNeeded(const Quests& quests, const std::string& questKey, bool isStepReminder) {
    const QuestEntry* quest = TryFindQuest(quests, questKey);
    if (!quest || quest->IsChat() || quest->State != QuestState::Accepted) return false;
    return !isStepReminder || quest->Substate == QuestSubstate::Gather;
}

std::vector<std::string> QuestToastPolicy::CollectWaitingQuestKeys(const Quests& quests, NpcKey npcKey) {
    // Without this, quests whose giver is None would match each other here.
    if (npcKey == NpcKey::None) return {};
    std::vector<std::string> keys;
    for (const QuestEntry& quest : quests)
        if (quest.QuestGiver == npcKey && IsReminderStillNeeded(quests, quest.QuestKey, true)) keys.push_back(quest.QuestKey);
    return keys;
}
