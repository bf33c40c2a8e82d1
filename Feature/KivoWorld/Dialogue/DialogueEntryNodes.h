#pragma once
#include "Dialogue/DialogueMetadata.h"

#include <functional>

struct NarrelProgram;

struct TvEntryNode {
    std::string TvKey;  // the one that was asked for, also for nodes of every TV
    std::string NodeName;
    int Priority = 0;
};
struct BulletinEntryNode {
    std::string BulletinKey;
    std::string NodeName;
    int Priority = 0;
};
struct NpcFallbackNode {
    std::string NodeName;
    int Priority = 0;
    std::string Topic;
};

// Which nodes a conversation may begin with: scripts tag them "entry_point" and name who owns them.
class DialogueEntryNodes {
public:
    using ConditionEvaluator = std::function<bool(const std::string& condition)>;

    void Rebuild(const NarrelProgram& program);

    // The eligible node of the highest priority. Fallbacks don't count.
    bool TryGetBestEligibleNpcNode(const std::string& npcKey, const ConditionEvaluator& evaluate, std::string& nodeName) const;
    bool TryGetBestEligibleReadingNode(const std::string& readingKey, const ConditionEvaluator& evaluate,
                                       std::string& nodeName) const;
    // All eligible nodes of the key and of "any", the best first.
    std::vector<TvEntryNode> CollectEligibleTvNodes(const std::string& tvKey, const ConditionEvaluator& evaluate) const;
    std::vector<BulletinEntryNode> CollectEligibleBulletinNodes(const std::string& bulletinKey,
                                                                const ConditionEvaluator& evaluate) const;
    std::vector<NpcFallbackNode> CollectEligibleNpcFallbacks(const std::string& npcKey, const ConditionEvaluator& evaluate) const;

private:
    struct CandidateNode {
        std::string NodeName;
        int Priority = 0;
        std::string Conditions;
        bool IsFallback = false;
        std::string FallbackTopic;
    };
    using CandidatesByOwner = std::map<std::string, std::vector<CandidateNode>>;  // owners in lower case

    void Add(const NodeMetadata& node);
    static const std::vector<CandidateNode>& CandidatesOf(const CandidatesByOwner& owners, const std::string& key);
    static bool IsEligible(const CandidateNode& node, const ConditionEvaluator& evaluate);
    static bool TryGetBest(const CandidatesByOwner& owners, const std::string& key, const ConditionEvaluator& evaluate,
                           std::string& nodeName);
    template <class Entry>
    static std::vector<Entry> CollectForBoard(const CandidatesByOwner& owners, const std::string& key,
                                              const ConditionEvaluator& evaluate);

    CandidatesByOwner _npcs, _tvs, _readings, _bulletins;
};
