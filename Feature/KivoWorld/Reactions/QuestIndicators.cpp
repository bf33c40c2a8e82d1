/*
 * Keeps one pooled indicator per character in step with the open quests, the wishes to talk and
 * the characters' presence. SetQuests replaces the quest list and reconciles all the indicators,
 * while Refresh fills a single gap, for example when a character appears. Both spawn through
 * TrySpawn, which records the indicator in _indicators, and removals go through RemoveIf, which
 * hands live ones back to the pool. The quests and wishes are remembered apart from the
 * indicators, so a character who is absent now can still get one later.
 */
#include "Reactions/QuestIndicators.h"

#include "Npc/INpcManager.h"
#include "Npc/NpcController.h"
#include "Pooling/IPrefabPool.h"
#include "Reactions/ReactionRegistry.h"
#include "Scene/SceneObject.h"
#include "UI/QuestIndicator/QuestIndicatorUIController.h"

#include <algorithm>

void QuestIndicators::SetQuests(std::vector<QuestEntry> quests) {
    std::erase_if(quests, [](const QuestEntry& quest) { return quest.State == QuestState::Completed; });
    _openQuests = quests;
    // Absent characters lose their indicators first, so that ShowQuest binds only to indicators of
    // characters who are present.
    FollowCharacters();
    for (const auto& quest : quests) ShowQuest(quest);
    RemoveIf([this](NpcKey npcKey) {
        return !_talkIndicatorNpcKeys.contains(npcKey) && std::ranges::count(_openQuests, npcKey, &QuestEntry::QuestGiver) == 0;
    });
}

void QuestIndicators::ShowQuest(const QuestEntry& quest) {
    const NpcKey giver = quest.QuestGiver;
    // A second quest of the same giver rebinds the indicator that is there instead of spawning
    // another.
    if (const auto shown = _indicators.find(giver); shown != _indicators.end()) return shown->second->BindQuest(quest);
    if (_npcs.IsQuestIndicatorSuppressed(giver) || _talkIndicatorNpcKeys.contains(giver)) return;
    if (auto* indicator = TrySpawn(giver)) indicator->BindQuest(quest);
}

void QuestIndicators::SetTalkIndicator(NpcKey npcKey, bool wanted) {
    if (npcKey == NpcKey::None) return;
    if (wanted) {
        // Remembered even when nothing can be spawned yet, so that a later Refresh can show it.
        _talkIndicatorNpcKeys.insert(npcKey);
        Refresh(npcKey);
    } else if (_talkIndicatorNpcKeys.erase(npcKey) > 0) {
        RemoveIf([npcKey](NpcKey other) { return other == npcKey; });
    }
}

void QuestIndicators::Refresh(NpcKey npcKey) {
    if (_indicators.contains(npcKey)) return;
    if (_talkIndicatorNpcKeys.contains(npcKey)) {
        if (auto* indicator = TrySpawn(npcKey)) indicator->BindTalk(npcKey);
    } else if (const auto quest = std::ranges::find(_openQuests, npcKey, &QuestEntry::QuestGiver); quest != _openQuests.end()) {
        // Passes a copy, so that the quest ShowQuest works on doesn't point into _openQuests,
        // which SetQuests replaces.
        ShowQuest(auto(*quest));
    }
}

// Returns null, and records nothing, while the character has no controller.
QuestIndicatorUIController* QuestIndicators::TrySpawn(NpcKey npcKey) {
    const auto* npc = _npcs.TryGetNpcControllerForKey(npcKey);
    if (!npc) return nullptr;
    const auto& prefab = _registry.GetReactionEntry(ReactionKey::QuestIndicator).Prefab;
    auto* indicator = _pool.GetInjected(prefab, npc->GetQuestIndicatorPosition(), _scope).Find<QuestIndicatorUIController>();
    _indicators[npcKey] = indicator;
    return indicator;
}

void QuestIndicators::FollowCharacters() {
    // The loop below relies on this step: it leaves only living indicators whose characters have a
    // controller, so neither pointer needs a check there.
    RemoveIf([this](NpcKey npcKey) { return !_npcs.TryGetNpcControllerForKey(npcKey); });
    for (const auto& [npcKey, indicator] : _indicators)
        indicator->SetPosition(_npcs.TryGetNpcControllerForKey(npcKey)->GetQuestIndicatorPosition());
}

void QuestIndicators::RemoveIf(const std::function<bool(NpcKey)>& isUnwanted) {
    std::erase_if(_indicators, [&](const auto& entry) {
        const auto indicator = entry.second.Lock();
        // An indicator that no longer exists is dropped whatever the test says, and isn't given to
        // the pool.
        if (indicator && !isUnwanted(entry.first)) return false;
        if (indicator) _pool.Release(&indicator->Object());
        return true;
    });
}
