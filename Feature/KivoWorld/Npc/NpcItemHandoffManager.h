/*
 * Declares the listener that shows inventory changes in the hands of the character in
 * conversation. Start subscribes it to the signals, which drive it from then on. Through the two
 * other public calls a caller can wait for the held item to shrink away, or end the holding out of
 * an item.
 */
#pragma once
#include "Dialogue/ConversationSignals.h"
#include "Dialogue/DialogueSignals.h"
#include "Injection/EntryPoints.h"
#include "Inventory/InventorySignals.h"
#include "Messaging/MessageChannel.h"
#include "Npc/INpcItemHandoffManager.h"

class INpcManager;
class NpcController;

// Has the character of the open conversation take what the learner loses, and hold out what the learner gains.
class NpcItemHandoffManager final : public Living, public INpcItemHandoffManager, public IStartable {
public:
    NpcItemHandoffManager(INpcManager& npcManager, ISubscriber<DialogueStartedSignal>& started,
                          ISubscriber<DialogueCompletedSignal>& completed, ISubscriber<DialogueCanceledSignal>& canceled,
                          ISubscriber<ItemGrantedSignal>& granted, ISubscriber<ItemRevokedSignal>& revoked,
                          ISubscriber<PutAwayItemDialogueSignal>& putAway);

    void Start() override;
    Task<> ScaleOutHeldItemAsync(CancelToken token) override;
    void ReleaseGiveHold() override;

private:
    NpcController* ActiveCharacter() const;
    void Receive(const OwnedItemVariant& item);
    void Give(const OwnedItemVariant& item);
    void Finish();
    void EndConversation();

    INpcManager& _npcManager;
    // The channels are kept from the constructor until Start, the one place that uses them.
    ISubscriber<DialogueStartedSignal>& _started;
    ISubscriber<DialogueCompletedSignal>& _completed;
    ISubscriber<DialogueCanceledSignal>& _canceled;
    ISubscriber<ItemGrantedSignal>& _granted;
    ISubscriber<ItemRevokedSignal>& _revoked;
    ISubscriber<PutAwayItemDialogueSignal>& _putAway;

    // Set when a dialogue starts, and None again after it completes or is cancelled. It is the
    // only state here.
    NpcKey _activeNpcKey = NpcKey::None;
};
