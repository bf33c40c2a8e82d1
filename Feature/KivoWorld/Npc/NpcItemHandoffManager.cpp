/*
 * Turns signals from dialogue and inventory into gestures of the character who is being talked to.
 * A started dialogue sets _activeNpcKey, and each later step looks up that character's body by it.
 * When the dialogue completes or is cancelled, the item is put away and the key is cleared. If no
 * body is found for the key, the step does nothing.
 */
#include "Npc/NpcItemHandoffManager.h"

#include "Npc/INpcManager.h"
#include "Npc/NpcController.h"

NpcItemHandoffManager::NpcItemHandoffManager(INpcManager& npcManager, ISubscriber<DialogueStartedSignal>& started,
                                             ISubscriber<DialogueCompletedSignal>& completed,
                                             ISubscriber<DialogueCanceledSignal>& canceled,
                                             ISubscriber<ItemGrantedSignal>& granted, ISubscriber<ItemRevokedSignal>& revoked,
                                             ISubscriber<PutAwayItemDialogueSignal>& putAway)
    : _npcManager(npcManager),
      _started(started),
      _completed(completed),
      _canceled(canceled),
      _granted(granted),
      _revoked(revoked),
      _putAway(putAway) {}

// Nothing is heard before this call, so a dialogue that started earlier has no active character
// here.
void NpcItemHandoffManager::Start() {
    _started.Subscribe(*this, [this](const DialogueStartedSignal& signal) { _activeNpcKey = signal.NpcKey; });
    _completed.Subscribe(*this, [this](const DialogueCompletedSignal&) { EndConversation(); });
    _canceled.Subscribe(*this, [this](const DialogueCanceledSignal&) { EndConversation(); });
    _granted.Subscribe(*this, [this](const ItemGrantedSignal& signal) { Give(signal.Variant); });
    _revoked.Subscribe(*this, [this](const ItemRevokedSignal& signal) { Receive(signal.Variant); });
    _putAway.Subscribe(*this, [this](const PutAwayItemDialogueSignal&) { Finish(); });
}

Task<> NpcItemHandoffManager::ScaleOutHeldItemAsync(CancelToken token) {
    // Without an active character the task ends at once, so it can be awaited in either case.
    if (auto* character = ActiveCharacter()) co_await character->ScaleOutHeldItemAsync(token);
}

void NpcItemHandoffManager::ReleaseGiveHold() { Finish(); }

// Looked up for each step and not kept, since the body can go back to the pool during a
// conversation.
NpcController* NpcItemHandoffManager::ActiveCharacter() const { return _npcManager.TryGetNpcControllerForKey(_activeNpcKey); }

void NpcItemHandoffManager::Receive(const OwnedItemVariant& item) {
    if (auto* character = ActiveCharacter()) character->ReceiveItem(item.BaseKey, item.Descriptors);
}

void NpcItemHandoffManager::Give(const OwnedItemVariant& item) {
    if (auto* character = ActiveCharacter()) character->GiveItem(item.BaseKey, item.Descriptors);
}

void NpcItemHandoffManager::Finish() {
    if (auto* character = ActiveCharacter()) character->FinishHandover();
}

void NpcItemHandoffManager::EndConversation() {
    // Has to come before the key is cleared, because Finish finds the character by that key. The
    // other way round the item would stay in the hand.
    Finish();
    _activeNpcKey = NpcKey::None;
}
