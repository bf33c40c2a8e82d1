/*
 * Keeps the latest quest list and passes it to the placement manager whenever the list changes or
 * a character spawns.
 */
#include "Reading/Placement/ReadingLocatorCollection.h"

void ReadingLocatorCollection::Construct(IReadingPlacementManager& placement,
                                         ISubscriber<PostDialogueQuestListChangedSignal>& questListChanged,
                                         ISubscriber<NpcSpawnSignal>& npcSpawned) {
    _placement = &placement;
    _questListChanged = &questListChanged;
    _npcSpawned = &npcSpawned;
}

void ReadingLocatorCollection::OnStarted() {
    _questListChanged->Subscribe(*this, [this](const PostDialogueQuestListChangedSignal& signal) {
        // The list is copied because a spawn signal, which may come later, is handled without one.
        _quests = signal.Quests;
        Reconcile();
    });
    _npcSpawned->Subscribe(*this, [this](const NpcSpawnSignal&) { Reconcile(); });
}

void ReadingLocatorCollection::OnDestroyed() {
    if (_placement) _placement->UnregisterReadingsForLocators(*this);
}

void ReadingLocatorCollection::Reconcile() {
    // No list yet means nothing to do, but an empty list is passed on, and so clears readings that
    // stand.
    if (_quests) _placement->ReconcileReadingsForLocators(*this, *_quests);
}
