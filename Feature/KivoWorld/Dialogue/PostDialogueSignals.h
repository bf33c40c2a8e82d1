// Changes that were held back during a conversation. What must not interrupt one listens to these instead of the originals.
#pragma once
#include "Inventory/OwnedItemVariant.h"
#include "Quest/QuestDefinition.h"
#include "Quest/QuestEntry.h"

#include <cstdint>

struct PostDialogueQuestAcceptedSignal {
    QuestDefinition Definition;
};
struct PostDialogueQuestCompletedSignal {
    QuestDefinition Definition;
    QuestResult Result = QuestResult::None;
    std::int64_t XpAwarded = 0;
};
struct PostDialogueItemGrantedSignal {
    OwnedItemVariant Variant;
};
// Buffered.
struct PostDialogueQuestListChangedSignal {
    std::vector<QuestEntry> Quests;
};
// Buffered.
struct PostDialogueInventoryListChangedSignal {
    std::vector<OwnedItemVariant> OwnedVariants;
};
struct PostDialogueWorldScoreChangedSignal {
    int PrevLevel = 0, Level = 0;
    float Score = 0, LevelProgress = 0, LevelRequirement = 0;
    NpcKey DialogueNpcKey = NpcKey::None;  // whose conversation brought the change
    bool IsInitialForCourse = false;
};
