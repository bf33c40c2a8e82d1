#pragma once
#include "Quest/QuestEntry.h"
#include "Tasks/Living.h"

#include <map>
#include <set>

class INpcManager;
class IPrefabPool;
class QuestIndicatorUIController;
class Scope;
struct ReactionRegistry;

// The indicators over the characters who have an open quest or want to talk: at most one each, and only while they are present.
class QuestIndicators {
public:
    QuestIndicators(const ReactionRegistry& registry, Scope& scope, const INpcManager& npcs, IPrefabPool& pool)
        : _registry(registry), _scope(scope), _npcs(npcs), _pool(pool) {}

    void SetQuests(std::vector<QuestEntry> quests);
    void SetTalkIndicator(NpcKey npcKey, bool wanted);
    // Gives the character the indicator that is due, unless it has one.
    void Refresh(NpcKey npcKey);
    void FollowCharacters();
    // For when the pool has taken them all back.
    void Forget() { _indicators.clear(); }

private:
    void ShowQuest(const QuestEntry& quest);
    QuestIndicatorUIController* TrySpawn(NpcKey npcKey);
    void RemoveIf(const std::function<bool(NpcKey)>& isUnwanted);

    const ReactionRegistry& _registry;
    Scope& _scope;
    const INpcManager& _npcs;
    IPrefabPool& _pool;

    std::map<NpcKey, Ref<QuestIndicatorUIController>> _indicators;
    std::set<NpcKey> _talkIndicatorNpcKeys;
    std::vector<QuestEntry> _openQuests;
};
