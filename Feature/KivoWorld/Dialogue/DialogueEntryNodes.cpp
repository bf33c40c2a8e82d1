/*
 * Indexes the entry nodes of a program by their owner and answers which of them may start a
 * conversation now. Rebuild must run first: it sorts the nodes into four maps, for npcs, TVs,
 * readings and bulletins, with owner keys in lower case. The queries then look up one owner, ask
 * the caller's evaluator about conditions, and return either the single best node or a list.
 * Conditions are evaluated on each query, so changes in the world need no rebuild.
 */
#include "Dialogue/DialogueEntryNodes.h"

#include "Dialogue/NarrelContent.h"
#include "Foundation/KivoWorldLog.h"
#include "Narrel/NarrelProgram.h"
#include "Records/TextCase.h"

#include <algorithm>

namespace {

// The higher priority first, then by name.
bool ComesBefore(const auto& a, const auto& b) {
    // Priority 5 "b" comes before priority 0 "a", but with equal priorities "a" comes first. The
    // name makes the result independent of the order in the program.
    return a.Priority != b.Priority ? a.Priority > b.Priority : a.NodeName < b.NodeName;
}

// Only CollectForBoard treats this owner specially. For npcs and readings it is a key like the
// others.
constexpr const char* AnyOwner = "any";

}  // namespace

void DialogueEntryNodes::Rebuild(const NarrelProgram& program) {
    // Without this, a second Rebuild would add to the old candidates and list nodes twice.
    for (auto* owners : {&_npcs, &_tvs, &_readings, &_bulletins}) owners->clear();
    for (const auto& node : program.Nodes) {
        const auto metadata = NarrelContent::BuildNodeMetadata(*node);
        if (metadata.IsEntryPoint) Add(metadata);
    }
}

void DialogueEntryNodes::Add(const NodeMetadata& node) {
    CandidatesByOwner* owners = nullptr;
    std::string owner;
    // The loop doesn't stop at the first owner, because it must notice a second one. A header that
    // is blank after trimming counts as absent.
    for (const auto& [header, candidates] :
         {std::pair("npc", &_npcs), {"tv", &_tvs}, {"reading", &_readings}, {"bulletin", &_bulletins}}) {
        const auto key = node.GetTrimmedHeader(header).value_or("");
        if (key.empty()) continue;
        if (owners)
            return KivoWorldLog.Error(
                "Entry point node '" + node.NodeName +
                "' has more than one of the npc, tv, reading and bulletin headers; an indexed entry node needs "
                "exactly one owner");
        owners = candidates;
        owner = key;
    }
    // An entry point without an owner is left out of the index silently.
    if (!owners) return;

    const bool isFallback = node.HasTag("fallback");
    // The other queries would not treat a fallback correctly: CollectForBoard doesn't look at the
    // flag, and TryGetBest skips such nodes, so a fallback reading could never be chosen.
    if (isFallback && owners != &_npcs)
        return KivoWorldLog.Error("Entry point node '" + node.NodeName +
                                  "' is tagged fallback but is not owned by an npc; only the npc surface has a fallback tier");
    (*owners)[LowerCase(owner)].push_back({node.NodeName, NarrelContent::ReadHeaderInt(node, "priority", 0),
                                           node.GetTrimmedHeader("conditions").value_or(""), isFallback,
                                           isFallback ? node.GetTrimmedHeader("fallback_topic").value_or("") : ""});
}

const std::vector<DialogueEntryNodes::CandidateNode>& DialogueEntryNodes::CandidatesOf(const CandidatesByOwner& owners,
                                                                                       const std::string& key) {
    // The result is a reference, so an unknown owner needs an empty list that outlives the call.
    static const std::vector<CandidateNode> none;
    // Lowered just as in Add, so "Guard" finds nodes written for "guard".
    const auto found = owners.find(LowerCase(key));
    return found == owners.end() ? none : found->second;
}

bool DialogueEntryNodes::IsEligible(const CandidateNode& node, const ConditionEvaluator& evaluate) {
    // A node without conditions is eligible without a call to the evaluator.
    return node.Conditions.empty() || evaluate(node.Conditions);
}

bool DialogueEntryNodes::TryGetBest(const CandidatesByOwner& owners, const std::string& key, const ConditionEvaluator& evaluate,
                                    std::string& nodeName) {
    const CandidateNode* best = nullptr;
    // Conditions are checked before the rank, so a node of priority 10 that isn't eligible doesn't
    // hide one of priority 1 that is.
    for (const auto& node : CandidatesOf(owners, key))
        if (!node.IsFallback && IsEligible(node, evaluate) && (!best || ComesBefore(node, *best))) best = &node;
    // On failure the name is emptied, so the caller doesn't keep an earlier one.
    nodeName = best ? best->NodeName : "";
    return best != nullptr;
}

bool DialogueEntryNodes::TryGetBestEligibleNpcNode(const std::string& npcKey, const ConditionEvaluator& evaluate,
                                                   std::string& nodeName) const {
    return TryGetBest(_npcs, npcKey, evaluate, nodeName);
}

bool DialogueEntryNodes::TryGetBestEligibleReadingNode(const std::string& readingKey, const ConditionEvaluator& evaluate,
                                                       std::string& nodeName) const {
    return TryGetBest(_readings, readingKey, evaluate, nodeName);
}

template <class Entry>
std::vector<Entry> DialogueEntryNodes::CollectForBoard(const CandidatesByOwner& owners, const std::string& key,
                                                       const ConditionEvaluator& evaluate) {
    std::vector<Entry> entries;
    const auto add = [&](const std::string& owner) {
        for (const auto& node : CandidatesOf(owners, owner))
            if (IsEligible(node, evaluate)) entries.push_back({key, node.NodeName, node.Priority});
    };
    // An empty key gets nothing, not even the nodes of "any".
    if (key.empty()) return entries;
    add(key);
    // Asking for "any" itself would otherwise list its nodes twice.
    if (!EqualAnyCase(key, AnyOwner)) add(AnyOwner);
    std::ranges::sort(entries, [](const Entry& a, const Entry& b) { return ComesBefore(a, b); });
    return entries;
}

std::vector<TvEntryNode> DialogueEntryNodes::CollectEligibleTvNodes(const std::string& tvKey,
                                                                    const ConditionEvaluator& evaluate) const {
    return CollectForBoard<TvEntryNode>(_tvs, tvKey, evaluate);
}

std::vector<BulletinEntryNode> DialogueEntryNodes::CollectEligibleBulletinNodes(const std::string& bulletinKey,
                                                                                const ConditionEvaluator& evaluate) const {
    return CollectForBoard<BulletinEntryNode>(_bulletins, bulletinKey, evaluate);
}

std::vector<NpcFallbackNode> DialogueEntryNodes::CollectEligibleNpcFallbacks(const std::string& npcKey,
                                                                             const ConditionEvaluator& evaluate) const {
    std::vector<NpcFallbackNode> fallbacks;
    // These stay in the order of the program's nodes and are not sorted, so a caller that wants
    // the best first must use Priority.
    for (const auto& node : CandidatesOf(_npcs, npcKey))
        if (node.IsFallback && IsEligible(node, evaluate))
            fallbacks.push_back({node.NodeName, node.Priority, node.FallbackTopic});
    return fallbacks;
}
