#include "Npc/Placement/NpcLocatorCollection.h"

void NpcLocatorCollection::Construct(INpcManager& npcManager, IWorldLevelUnlocks& unlocks) {
    _npcManager = &npcManager;
    // By then whoever shows a newcomer's arrival keeps the character from appearing at home.
    unlocks.Changed().Subscribe(*this, [this](const WorldScoreChangedSignal& score) { OnWorldScoreChanged(score); });
    _npcManager->ReconcileNpcsForLocators(*this);
}

// The cast may have changed since the place was made.
void NpcLocatorCollection::OnStarted() { _npcManager->ReconcileNpcsForLocators(*this); }

void NpcLocatorCollection::OnDestroyed() {
    if (_npcManager) _npcManager->UnregisterNpcsForLocators(*this);
}

void NpcLocatorCollection::OnWorldScoreChanged(const WorldScoreChangedSignal& signal) {
    if (!signal.IsInitialForCourse && signal.Level == _lastReconciledLevel) return;
    _lastReconciledLevel = signal.Level;
    _npcManager->ReconcileNpcsForLocators(*this);
}
