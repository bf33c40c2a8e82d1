#include "Npc/Placement/NpcLocatorCollection.h"

void NpcLocatorCollection::Construct(INpcManager& npcManager, ISubscriber<ContentUnlockedSignal>& unlocked,
                                     ISubscriber<WorldScoreChangedSignal>& worldScoreChanged) {
    _npcManager = &npcManager;
    _unlocked = &unlocked;
    _worldScoreChanged = &worldScoreChanged;
    _npcManager->ReconcileNpcsForLocators(*this);
}

// Not sooner: whoever shows a newcomer's arrival must hear of the unlock first, and keep the character from appearing at home.
void NpcLocatorCollection::OnStarted() {
    _unlocked->Subscribe(*this, [this](const ContentUnlockedSignal& signal) {
        if (signal.UnlockType == UnlockType::Character) _npcManager->ReconcileNpcsForLocators(*this);
    });
    _worldScoreChanged->Subscribe(*this, [this](const WorldScoreChangedSignal& signal) { OnWorldScoreChanged(signal); });
}

void NpcLocatorCollection::OnDestroyed() {
    if (_npcManager) _npcManager->UnregisterNpcsForLocators(*this);
}

void NpcLocatorCollection::OnWorldScoreChanged(const WorldScoreChangedSignal& signal) {
    if (!signal.IsInitialForCourse && signal.Level == _lastReconciledLevel) return;
    _lastReconciledLevel = signal.Level;
    _npcManager->ReconcileNpcsForLocators(*this);
}
