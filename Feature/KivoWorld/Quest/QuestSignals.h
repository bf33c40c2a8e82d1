// A quest's way: the manager requests a change of the backend, and announces it once that has answered.
#pragma once
#include "Quest/QuestDefinition.h"
#include "Quest/QuestEntry.h"

#include <cstdint>

struct QuestAcquisitionRequestedSignal {
    QuestDefinition Definition;
};
struct QuestAcceptanceRequestedSignal {
    QuestDefinition Definition;
};
struct QuestCompletionRequestedSignal {
    QuestDefinition Definition;
    QuestResult Result = QuestResult::None;
};
struct QuestRetryRequestedSignal {
    QuestDefinition Definition;
};

struct QuestAcceptedSignal {
    QuestDefinition Definition;
};
struct QuestCompletedSignal {
    QuestDefinition Definition;
    QuestResult Result = QuestResult::None;
    std::int64_t XpAwarded = 0;
};
struct QuestRetriedSignal {
    QuestDefinition Definition;
    int RetryCount = 0;
};
// Buffered.
struct QuestListChangedSignal {
    std::vector<QuestEntry> Quests;
};
