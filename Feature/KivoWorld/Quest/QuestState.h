#pragma once

// The numbers lie in the journal; the names travel.
enum class QuestType { None, Topical, Transactional, Association, Choice, Read, Relay, Bulletin };
enum class QuestState { None, Acquired, Accepted, Completed };
enum class QuestResult { None, Full, Partial, Failed };

// The two halves of an accepted quest that sends the learner for something.
enum class QuestSubstate { None, Gather, Return };

// A character offers its chats only after its quests.
constexpr bool IsChat(QuestType type) { return type == QuestType::Association || type == QuestType::Choice; }

// The learner has to look at something before returning to the giver.
constexpr bool HasInformationSource(QuestType type) {
    return type == QuestType::Read || type == QuestType::Relay || type == QuestType::Bulletin;
}
