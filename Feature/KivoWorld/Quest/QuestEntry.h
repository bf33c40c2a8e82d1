/*
 * Carries a self-contained copy of one quest's standing, with small helpers that derive its kind,
 * its retrying flag and its toast line ids from the fields.
 */
#pragma once
#include "Npc/NpcKey.h"
#include "Quest/QuestConstants.h"
#include "Quest/QuestState.h"

#include <string>
#include <vector>

// How one quest stands, for everything that shows quests or reacts to them.
struct QuestEntry {
    // QuestManager::TakeSnapshot fills the fields by position, so a change to their order must be
    // made there too.
    std::string QuestKey;
    QuestState State = QuestState::None;
    std::string DescriptionLineId;
    NpcKey QuestGiver = NpcKey::None;
    ::QuestType QuestType = ::QuestType::None;
    std::string ReadingKey;
    QuestSubstate Substate = QuestSubstate::None;
    QuestResult Result = QuestResult::None;
    std::vector<std::string> ItemKeys;
    int RetryCount = 0;

    bool IsChat() const { return ::IsChat(QuestType); }
    bool IsQuest() const { return !IsChat(); }
    // A retry counted while the quest is still Acquired doesn't show here until the quest is
    // accepted.
    bool IsRetrying() const { return State == QuestState::Accepted && RetryCount > 0; }
    std::string RetryToastLineId() const { return QuestKey + QuestConstants::QuestRetryToastLineIdSuffix; }
    std::string ReminderToastLineId() const { return QuestKey + QuestConstants::QuestReminderToastLineIdSuffix; }
};
