/*
 * Unlock signals reserve characters, spots of the scene register as places to arrive, and the
 * presentation queue uses CanPresent and PresentAsync to bring the two together. A character moves
 * from the reservations to the pins once it has been spawned. The constructor registers with the
 * queue, and Dispose takes that back.
 */
#pragma once
#include "Dialogue/ConversationSignals.h"
#include "Messaging/MessageChannel.h"
#include "Unlocks/INpcUnlockPresenter.h"
#include "Unlocks/IUnlockPresentationQueue.h"

#include <map>
#include <set>

class IDialogueManager;
class INpcManager;
class INpcUnlocks;
class IPostDialogueGate;
class NpcController;
struct NpcRegistry;

// Keeps a newly unlocked character away from its home until its turn comes, then has it arrive at a free spot and introduce
// itself. That spot stays its own for the rest of the launch.
class NpcUnlockPresenter final : public Living, public INpcUnlockPresenter, public IUnlockPresenter {
public:
    NpcUnlockPresenter(INpcManager& npcs, const INpcUnlocks& npcUnlocks, IWorldLevelUnlocks& unlocks, const NpcRegistry& registry,
                       IUnlockPresentationQueue& queue, const IPostDialogueGate& gate, const IDialogueManager& dialogue,
                       ISubscriber<DialogueCompletedSignal>& dialogueCompleted,
                       ISubscriber<DialogueCanceledSignal>& dialogueCanceled, ISubscriber<ContentUnlockedSignal>& unlocked);
    void Dispose() { _queue.Unregister(*this); }

    void RegisterSpot(NpcUnlockSpot& spot) override;
    void UnregisterSpot(NpcUnlockSpot& spot) override;
    bool IsArriving(NpcKey npcKey) const override { return _arriving.contains(npcKey); }

    // Uses the same Resolve as the reservation and PresentAsync, so the three agree on which
    // unlocks count.
    bool CanPresent(const ContentUnlockedSignal& unlock) const override { return Resolve(unlock).has_value(); }
    Task<> PresentAsync(ContentUnlockedSignal unlock, CancelToken token) override;

private:
    std::optional<NpcKey> Resolve(const ContentUnlockedSignal& unlock) const;
    void Reserve(NpcKey npcKey);
    void ReleaseReservations();
    Ref<NpcUnlockSpot> PickFreeSpot() const;
    Task<> ArriveAsync(NpcKey npcKey, Ref<NpcUnlockSpot> spot, CancelToken token);
    Task<bool> TryPlayIntroAsync(Ref<NpcController> controller, CancelToken token);

    INpcManager& _npcs;
    const INpcUnlocks& _npcUnlocks;
    IWorldLevelUnlocks& _unlocks;
    const NpcRegistry& _registry;
    IUnlockPresentationQueue& _queue;
    const IPostDialogueGate& _gate;
    const IDialogueManager& _dialogue;
    ISubscriber<DialogueCompletedSignal>& _dialogueCompleted;
    ISubscriber<DialogueCanceledSignal>& _dialogueCanceled;

    // The first set holds characters kept from home and not yet spawned at a spot, the second
    // those between the choice of a spot and the end of their arrival.
    std::set<NpcKey> _unplacedReservations, _arriving;
    std::vector<Ref<NpcUnlockSpot>> _spots;
    std::map<NpcKey, std::string> _pinnedSpotKeys;
    // Grows with each withdrawal. An arrival compares its value before and after the spawn.
    int _courseVersion = 0;
};
