/*
 * Chooses a character's next fallback conversation by narrowing the eligible nodes: not played in
 * this cycle, off the last topic, then highest priority, with a random draw among equals. Each
 * choice is recorded and so steers the next call.
 */
#include "Dialogue/NpcFallbackSelector.h"

#include "Records/TextCase.h"

#include <algorithm>

bool NpcFallbackSelector::TrySelect(const std::string& npcKey, const DialogueEntryNodes& entryNodes,
                                    const DialogueEntryNodes::ConditionEvaluator& evaluate, std::string& nodeName) {
    const auto eligible = entryNodes.CollectEligibleNpcFallbacks(npcKey, evaluate);
    if (eligible.empty()) return false;
    auto& played = _playedThisCycle[LowerCase(npcKey)];
    auto unplayed = eligible;
    std::erase_if(unplayed, [&](const auto& node) { return played.contains(node.NodeName); });
    if (unplayed.empty()) {
        played.clear();
        unplayed = eligible;
    }
    // Another topic matters more than a conversation that wasn't played yet.
    auto winners = FindWinners(unplayed, true);
    // If only A is unplayed but repeats the last topic, while B is played and doesn't, B comes
    // again and A waits. The third search succeeds because unplayed is never empty here.
    if (winners.empty()) winners = FindWinners(eligible, true);
    if (winners.empty()) winners = FindWinners(unplayed, false);

    const auto& winner = winners[_random.Below(static_cast<int>(winners.size()))];
    played.insert(winner.NodeName);
    _lastTopic = winner.Topic;
    nodeName = winner.NodeName;
    return true;
}

std::vector<NpcFallbackNode> NpcFallbackSelector::FindWinners(const std::vector<NpcFallbackNode>& pool, bool avoidsTopic) const {
    std::vector<NpcFallbackNode> winners;
    for (const auto& node : pool) {
        const bool repeatsTopic = !node.Topic.empty() && EqualAnyCase(node.Topic, _lastTopic);
        if (avoidsTopic && repeatsTopic) continue;
        // Priorities 1, 3, 2, 3 leave both nodes with 3.
        if (!winners.empty() && winners.front().Priority < node.Priority) winners.clear();
        if (winners.empty() || winners.front().Priority == node.Priority) winners.push_back(node);
    }
    return winners;
}
