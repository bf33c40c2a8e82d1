/*
 * Reminds of reading and relay quests in the scene where they can be carried on.
 * RemindOnArrivalAsync collects the candidates once, and a reading that is placed later gets its
 * turn through ReadingPlaced.
 */
#include "UI/Quests/QuestPlaceReminder.h"

#include "UI/Quests/QuestToastPolicy.h"

namespace {

bool IsGathering(const QuestEntry& quest) {
    return quest.State == QuestState::Accepted && quest.Substate == QuestSubstate::Gather;
}

}  // namespace

void QuestPlaceReminder::Construct(ISceneCompositionManager& scenes, IReadingPlacementManager& readings,
                                   ISubscriber<QuestListChangedSignal>& questList) {
    _scenes = &scenes;
    _readings = &readings;
    questList.Subscribe(*this, [this](const auto& list) { _quests = list.Quests; });
    readings.ReadingPlaced.Subscribe(*this, [this](const std::string& questKey) { TryRemind(questKey); });
}

Task<> QuestPlaceReminder::RemindOnArrivalAsync() {
    // The empty optional means that no list has come yet, which differs from a list without
    // quests.
    co_await WaitUntil([this] { return _quests && !_scenes->IsTransitioning() && _scenes->CurrentSceneId(); }, Ended());
    _place = *_scenes->CurrentSceneId();
    // Walks over a copy, since a new list may replace _quests while toasts are being queued.
    for (const QuestEntry& quest : auto(*_quests)) {
        if (!IsGathering(quest) || (quest.QuestType != QuestType::Read && quest.QuestType != QuestType::Relay)) continue;
        _candidates.insert(quest.QuestKey);
        TryRemind(quest.QuestKey);
    }
}

void QuestPlaceReminder::TryRemind(const std::string& questKey) {
    // Also covers a reading placed before the first list: there are no candidates yet, so _quests
    // isn't dereferenced.
    if (!_candidates.contains(questKey)) return;
    const QuestEntry* quest = QuestToastPolicy::TryFindQuest(*_quests, questKey);
    if (!quest || !IsGathering(*quest)) return;
    const bool isHere =
        quest->QuestType == QuestType::Read ? _readings->IsReadingPlacedInScene(questKey, _place) : _place == SceneId::KivoMart;
    // The key stays when no reminder could be given, so that a later placement tries again.
    if (isHere && _toasts->TryRemind(*quest, true)) _candidates.erase(questKey);
}
