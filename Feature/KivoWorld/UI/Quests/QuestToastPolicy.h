#pragma once
#include "Quest/QuestDefinition.h"
#include "Quest/QuestEntry.h"
#include "Quest/QuestToastSignals.h"

// Which toasts are worth showing.
struct QuestToastPolicy {
    using Quests = std::vector<QuestEntry>;

    static const QuestEntry* TryFindQuest(const Quests& quests, const std::string& questKey);
    static bool IsQuestCompleted(const Quests& quests, const std::string& questKey);
    // A step reminder concerns only the gathering step; any other, the whole of an accepted quest.
    static bool IsReminderStillNeeded(const Quests& quests, const std::string& questKey, bool isStepReminder);
    // The character's quests that need a step reminder.
    static std::vector<std::string> CollectWaitingQuestKeys(const Quests& quests, NpcKey npcKey);

    static QuestToastState GetCompletionToastState(QuestResult result) {
        return result == QuestResult::Failed ? QuestToastState::Failed : QuestToastState::Completed;
    }
    static bool ShouldShowToast(const QuestDefinition& definition) { return !IsChat(definition.QuestType); }
    static bool IsReminder(QuestToastState state) {
        return state == QuestToastState::Reminder || state == QuestToastState::Retry;
    }
    static bool IsTappable(QuestToastState state) { return state == QuestToastState::Accepted || IsReminder(state); }
};
