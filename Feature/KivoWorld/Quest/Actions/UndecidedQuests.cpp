/*
 * Searches a dialogue condition for quest states that may be outdated. While the player state is
 * old, naming the journal's namespace is enough; otherwise the condition has to name the state
 * variable of a quest with an unanswered acceptance or completion.
 */
#include "Quest/Actions/UndecidedQuests.h"

#include "Network/WorldActionQueue.h"
#include "PlayerState/IPlayerStateReader.h"
#include "Quest/QuestConstants.h"

#include <algorithm>

namespace {

// The name must end where the match does: "quest_1" is not found in "quest_10", but it is in
// "quest_1 == 2".
bool Mentions(std::string_view text, std::string_view variable) {
    for (auto at = text.find(variable); at != text.npos; at = text.find(variable, at + 1)) {
        const auto end = at + variable.size();
        if (end == text.size() || (!std::isalnum(static_cast<unsigned char>(text[end])) && text[end] != '_')) return true;
    }
    return false;
}

}  // namespace

bool UndecidedQuests::IsHeldBack(const std::string& condition) const {
    const bool isStateOld = _playerState.Status().Phase == PlayerStatePhase::Loading || _actions.HasNewsOfEarlier();
    if (isStateOld && condition.contains(QuestConstants::QuestStateJournalNamespace)) return true;
    return std::ranges::any_of(_actions.Unanswered(), [&](const WorldAction& action) {
        return (action.Type == "quest_accepted" || action.Type == "quest_completed") &&
               Mentions(condition, QuestJournalKeys::State.For(action.Payload["questId"].Text()));
    });
}
