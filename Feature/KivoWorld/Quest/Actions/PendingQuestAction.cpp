/*
 * Gives a pending quest step its wording, its comparisons and its payload for the backend, with
 * one table for what differs between the types. KindOf picks the row, from which the name, the
 * wire type and the states are taken. The state tests tell whether an action still has to be sent,
 * and ToWorldAction packs it.
 */
#include "Quest/Actions/PendingQuestAction.h"

#include "Records/EnumNames.h"
#include "Records/TextCase.h"

namespace {

struct QuestActionKind {
    const char *Name, *WireType;
    QuestState Expected, SatisfiedFrom;
};

const QuestActionKind& KindOf(PendingQuestActionType type) {
    using enum QuestState;
    // The rows stand in the order of PendingQuestActionType, whose value is the index. A retry
    // expects Accepted but is satisfied only from Completed on, so a quest that is Accepted
    // doesn't make it look done.
    static constexpr QuestActionKind kinds[] = {
        {"quest acquisition action", "quest_acquired", Acquired, Acquired},
        {"quest acceptance action", "quest_accepted", Accepted, Accepted},
        {"quest completion action", "quest_completed", Completed, Completed},
        {"quest retry action", "quest_retry", Accepted, Completed},
    };
    return kinds[std::to_underlying(type)];
}

}  // namespace

std::string PendingQuestAction::GetActionName() const { return KindOf(Type).Name; }

QuestState PendingQuestAction::ExpectedState() const { return KindOf(Type).Expected; }

bool PendingQuestAction::IsSameQuest(const PendingQuestAction& other) const {
    return UserId == other.UserId && Definition.Identity() == other.Definition.Identity();
}

bool PendingQuestAction::IsDuplicateOf(const PendingQuestAction& other) const {
    return Type != PendingQuestActionType::Retry && Type == other.Type && IsSameQuest(other);
}

bool PendingQuestAction::IsSatisfiedBy(QuestState state) const { return state >= KindOf(Type).SatisfiedFrom; }

bool PendingQuestAction::IsSatisfiedBySnapshot(const PlayerStateSnapshot& snapshot) const {
    // A missing quest list, a missing entry and one that can't be parsed all leave the action
    // unsatisfied.
    const auto* entry = snapshot.Quests ? snapshot.Quests->Find(Definition.QuestKey, Definition.QuestInstanceId) : nullptr;
    auto state = QuestState::None;
    auto result = QuestResult::None;
    return entry && entry->TryParse(state, result) && IsSatisfiedBy(state);
}

WorldAction PendingQuestAction::ToWorldAction(const std::string& timezone, const PlayerStateSnapshot& snapshot) const {
    auto payload = WorldAction::BeginPayload(timezone, snapshot);
    payload.Set("questId", Definition.QuestKey);
    // An empty instance id goes out as null, not as an empty string.
    payload.Set("questInstanceId", Definition.QuestInstanceId.empty() ? Json(nullptr) : Json(Definition.QuestInstanceId));
    payload.Set("questType", LowerCase(EnumName(Definition.QuestType)));
    if (Type == PendingQuestActionType::Completed) payload.Set("questResult", LowerCase(EnumName(Result)));
    return {UserId, ActionId, KindOf(Type).WireType, ClientCreatedAt, std::move(payload)};
}
