#pragma once
#include "Dialogue/PostDialogueSignals.h"
#include "Locators/AbstractLocatorCollection.h"
#include "Messaging/MessageChannel.h"
#include "Npc/NpcSignals.h"
#include "Reading/Placement/IReadingPlacementManager.h"
#include "Reading/Placement/ReadingLocator.h"

// The spots of one place where readings can stand. It has them filled when the quests change, and when a character appears,
// since a reading needs its quest's giver nearby.
class ReadingLocatorCollection final : public AbstractLocatorCollection<ReadingLocator> {
public:
    void Construct(IReadingPlacementManager& placement, ISubscriber<PostDialogueQuestListChangedSignal>& questListChanged,
                   ISubscriber<NpcSpawnSignal>& npcSpawned);
    SceneId GetSceneId() const { return _sceneId; }

protected:
    void OnStarted() override;
    void OnDestroyed() override;

private:
    void Reconcile();

    SceneId _sceneId = SceneId::None;

    IReadingPlacementManager* _placement = nullptr;
    ISubscriber<PostDialogueQuestListChangedSignal>* _questListChanged = nullptr;
    ISubscriber<NpcSpawnSignal>* _npcSpawned = nullptr;
    std::optional<std::vector<QuestEntry>> _quests;

public:
    using Serialised = Members<ReadingLocatorCollection, &ReadingLocatorCollection::_sceneId>;
};
