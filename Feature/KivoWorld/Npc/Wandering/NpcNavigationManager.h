#pragma once
#include "Dialogue/ConversationSignals.h"
#include "Injection/EntryPoints.h"
#include "Messaging/MessageChannel.h"
#include "Npc/NpcSignals.h"
#include "Npc/Wandering/NpcNavigationController.h"
#include "Quest/QuestSignals.h"

class Clocks;
class INpcManager;
class INpcUnlockPresenter;
class IQuestManager;

// Runs the strolls of all characters, and posts those who are tapped or spoken to. Picking a destination is the costly part,
// so it does that for one character a frame, in the order in which they asked.
class NpcNavigationManager final : public Living, public IStartable, public ITickable {
public:
    NpcNavigationManager(const NpcWanderConfig& config, INpcManager& npcManager, IQuestManager& questManager,
                         const INpcUnlockPresenter& unlockPresenter, ISubscriber<NpcSpawnSignal>& spawned,
                         ISubscriber<NpcPostedSignal>& posted, ISubscriber<NpcTalkingChangedSignal>& talkingChanged,
                         ISubscriber<DialogueStartedSignal>& dialogueStarted,
                         ISubscriber<DialogueCompletedSignal>& dialogueCompleted,
                         ISubscriber<DialogueCanceledSignal>& dialogueCanceled,
                         ISubscriber<QuestListChangedSignal>& questListChanged, const Clocks& clocks);

    void Start() override;
    void Tick() override;

private:
    using PostReason = NpcNavigationController::PostReason;

    void OnSpawned(NpcKey npcKey);
    void StartRoaming(NpcController& character);
    void ReleaseArrivals();
    void ForgetTheDeparted();
    void KeepViewsClear() const;
    void ServeOneDestination();

    NpcNavigationController* FindRoaming(NpcKey npcKey) const;
    void Post(NpcKey npcKey, PostReason reason);
    void ClearViewOf(const NpcNavigationController& posted);
    void Release(NpcKey npcKey, PostReason reason);
    void HoldSpeaker(NpcKey speaker);
    void EndDialogue(NpcKey partner);
    void ApplyWanderRadius(const NpcController& character) const;
    bool HasOpenQuest(NpcKey giver) const;
    bool IsArriving(const NpcController& character) const;

    const NpcWanderConfig& _config;
    INpcManager& _npcManager;
    IQuestManager& _questManager;
    const INpcUnlockPresenter& _unlockPresenter;
    ISubscriber<NpcSpawnSignal>& _spawned;
    ISubscriber<NpcPostedSignal>& _posted;
    ISubscriber<NpcTalkingChangedSignal>& _talkingChanged;
    ISubscriber<DialogueStartedSignal>& _dialogueStarted;
    ISubscriber<DialogueCompletedSignal>& _dialogueCompleted;
    ISubscriber<DialogueCanceledSignal>& _dialogueCanceled;
    ISubscriber<QuestListChangedSignal>& _questListChanged;
    const Clocks& _clocks;

    std::vector<Ref<NpcController>> _pendingInitialization;
    std::vector<Ref<NpcController>> _roaming, _heldForArrival;  // all of these have navigation
    std::vector<Ref<NpcNavigationController>> _destinationRequests;
    bool _isWithoutPartner = false;  // a conversation is open that is with nobody in particular
    NpcKey _speaker = NpcKey::None;  // in it
};
