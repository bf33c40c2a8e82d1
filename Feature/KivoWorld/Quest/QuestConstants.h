// The names by which scripts, the journal and the interface's lines refer to quests.
#pragma once
#include "Journal/JournalKeys.h"

struct QuestConstants {
    static constexpr const char* QuestKeyHeader = "quest_key";
    static constexpr const char* QuestTypeHeader = "quest_type";
    static constexpr const char* CefrLevelHeader = "cefr_level";
    // These two are prefixes: QuestJournalKeys combines them with a quest key, which gives each
    // quest one entry for its state and one for its result.
    static constexpr const char* QuestStateJournalNamespace = "$quest_state";
    static constexpr const char* QuestResultJournalNamespace = "$quest_result";
    // The suffixes are appended to the quest key, so buy_bread has its description under
    // buy_bread_desc.
    static constexpr const char* QuestDescriptionLineIdSuffix = "_desc";
    static constexpr const char* QuestAcceptedToastLineIdSuffix = "_toast_accepted";
    static constexpr const char* QuestRetryToastLineIdSuffix = "_toast_retry";
    static constexpr const char* QuestReminderToastLineIdSuffix = "_toast_reminder";
};

// For builds a journal key from a quest key, and TryParse gets the quest key back, as QuestManager
// does when a state changes.
struct QuestJournalKeys {
    static inline const auto State = JournalKeyTemplate::Prefixed(QuestConstants::QuestStateJournalNamespace);
    static inline const auto Result = JournalKeyTemplate::Prefixed(QuestConstants::QuestResultJournalNamespace);
};
