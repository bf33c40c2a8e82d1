#pragma once
#include "Quest/QuestState.h"

#include <string>
#include <utility>
#include <vector>

// A quest's key and its instance id: the same quest comes again on other days, as another instance.
using QuestIdentity = std::pair<std::string, std::string>;

// One of the day's quests, as the content describes it.
struct QuestDefinition {
    std::string QuestKey;
    std::string NpcKey;  // of the giver, as the content spells it
    ::QuestType QuestType = ::QuestType::None;
    std::string QuestInstanceId;
    std::string ReadingKey;             // the prop of a Read quest
    std::vector<std::string> ItemKeys;  // any of them satisfies a Transactional quest

    QuestIdentity Identity() const { return {QuestKey, QuestInstanceId}; }
    std::string JournalKey() const;  // holds the quest's state
    // Scripts set it when the learner has looked at the note, notice or programme.
    std::string ObservedJournalKey() const { return "$" + QuestKey + "_observed"; }
    std::string DescriptionLineId() const;
    std::string AcceptedToastLineId() const;
};
