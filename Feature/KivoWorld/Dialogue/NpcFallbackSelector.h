#pragma once
#include "Dialogue/DialogueEntryNodes.h"
#include "Maths/Random.h"

#include <set>

// Rotates a character's small talk, so that neither a conversation nor its topic comes again too soon.
class NpcFallbackSelector {
public:
    explicit NpcFallbackSelector(Random& random = Random::Shared()) : _random(random) {}

    bool TrySelect(const std::string& npcKey, const DialogueEntryNodes& entryNodes,
                   const DialogueEntryNodes::ConditionEvaluator& evaluate, std::string& nodeName);

private:
    std::vector<NpcFallbackNode> FindWinners(const std::vector<NpcFallbackNode>& pool, bool avoidsTopic) const;

    Random& _random;
    std::map<std::string, std::set<std::string>> _playedThisCycle;  // by character, in lower case
    std::string _lastTopic;                                         // of all characters together
};
