#pragma once
#include "Npc/NpcKey.h"
#include "Quest/QuestDefinition.h"

#include <cstdint>
#include <optional>

struct QuestStateSnapshot;

// Owns the day's quests, decides which one each character offers, and keeps their states in the journal.
class IQuestManager {
public:
    virtual ~IQuestManager() = default;

    // Replaces all definitions. Holds, retry counts and what the backend has reported stay.
    virtual void Initialize(const std::vector<QuestDefinition>& definitions) = 0;
    virtual void AddDefinitions(const std::vector<QuestDefinition>& definitions) = 0;
    virtual void RemoveDefinitions(const std::vector<QuestDefinition>& definitions) = 0;

    // Holding keeps quests from being offered: all of them, or one that isn't offered yet.
    virtual void SetAvailabilityHeld(bool isHeld) = 0;
    virtual void SetQuestHeld(const std::string& questKey, bool isHeld) = 0;

    // These leave chats out.
    virtual bool HasHeldQuest(NpcKey questGiver) const = 0;  // one that isn't completed
    virtual int GetQuestCount() const = 0;                   // in any state but None
    virtual int GetQuestCount(QuestState state) const = 0;
    virtual int GetQuestCount(QuestState state, NpcKey questGiver) const = 0;

    // Merges the quests of an action's response, and announces the expected quest if it has reached the expected state.
    // Returns the state that the patch gives that quest, or nothing for a malformed patch, which changes nothing.
    virtual std::optional<QuestState> TryApplyServerPatch(const QuestStateSnapshot* patch,
                                                          const QuestDefinition& expectedDefinition, QuestState expectedState,
                                                          std::int64_t xpAwarded, bool isRetryUpdate) = 0;
};
