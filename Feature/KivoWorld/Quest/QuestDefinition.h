#pragma once
#include "Quest/QuestState.h"

#include <string>
#include <vector>

// One of the day's quests, as the content describes it. The key and the instance id together identify it.
struct QuestDefinition {
    std::string QuestKey;
    std::string NpcKey;  // of the giver, as the content spells it
    ::QuestType QuestType = ::QuestType::None;
    std::string QuestInstanceId;
    std::string ReadingKey;             // the prop of a Read quest
    std::vector<std::string> ItemKeys;  // any of them satisfies a Transactional quest

    std::string JournalKey() const;  // holds the quest's state
    // Scripts set it when the learner has looked at the note, notice or programme.
    std::string ObservedJournalKey() const { return "$" + QuestKey + "_observed"; }
    std::string DescriptionLineId() const;
    std::string AcceptedToastLineId() const;
};
