/*
 * Keeps the list of roaming characters and drives their strolls. A spawn signal just queues the
 * body; the next Tick initializes it, adds it to the list and from then on ticks it. Tap, dialogue
 * and quest signals act between ticks on characters found in that list, by posting them, releasing
 * them or changing their radius. When a character is posted by a tap, by its dialogue or on
 * arrival, the others are told to make way, and Tick then keeps walkers out of the views. Requests
 * for destinations queue up and are answered one per tick.
 */
#include "Npc/Wandering/NpcNavigationManager.h"

#include "Foundation/KivoWorldLog.h"
#include "Loop/Clocks.h"
#include "Npc/NpcController.h"
#include "Npc/Placement/NpcLocatorCollection.h"
#include "Npc/Wandering/NpcWanderConfig.h"
#include "Quest/IQuestManager.h"
#include "Records/EnumNames.h"
#include "Unlocks/INpcUnlockPresenter.h"

#include <algorithm>

#include <fmt/format.h>

NpcNavigationManager::NpcNavigationManager(const NpcWanderConfig& config, INpcManager& npcManager, IQuestManager& questManager,
                                           const INpcUnlockPresenter& unlockPresenter, ISubscriber<NpcSpawnSignal>& spawned,
                                           ISubscriber<NpcPostedSignal>& posted,
                                           ISubscriber<NpcTalkingChangedSignal>& talkingChanged,
                                           ISubscriber<DialogueStartedSignal>& dialogueStarted,
                                           ISubscriber<DialogueCompletedSignal>& dialogueCompleted,
                                           ISubscriber<DialogueCanceledSignal>& dialogueCanceled,
                                           ISubscriber<QuestListChangedSignal>& questListChanged, const Clocks& clocks)
    : _config(config),
      _npcManager(npcManager),
      _questManager(questManager),
      _unlockPresenter(unlockPresenter),
      _spawned(spawned),
      _posted(posted),
      _talkingChanged(talkingChanged),
      _dialogueStarted(dialogueStarted),
      _dialogueCompleted(dialogueCompleted),
      _dialogueCanceled(dialogueCanceled),
      _questListChanged(questListChanged),
      _clocks(clocks) {}

void NpcNavigationManager::Start() {
    _spawned.Subscribe(*this, [this](const NpcSpawnSignal& signal) { OnSpawned(signal.NpcKey); });
    _posted.Subscribe(*this, [this](const NpcPostedSignal& signal) {
        signal.IsPosted ? Post(signal.NpcKey, PostReason::Tap) : Release(signal.NpcKey, PostReason::Tap);
    });
    // Talking holds a character just while a dialogue without a partner runs; otherwise the
    // partner is already posted by the start signal.
    _talkingChanged.Subscribe(*this, [this](const NpcTalkingChangedSignal& signal) {
        if (signal.IsTalking && _isWithoutPartner) HoldSpeaker(signal.NpcKey);
    });
    _dialogueStarted.Subscribe(*this, [this](const auto& signal) {
        _isWithoutPartner = signal.NpcKey == NpcKey::None;
        Post(signal.NpcKey, PostReason::Dialogue);
    });
    _dialogueCompleted.Subscribe(*this, [this](const auto& signal) { EndDialogue(signal.NpcKey); });
    _dialogueCanceled.Subscribe(*this, [this](const auto& signal) { EndDialogue(signal.NpcKey); });
    _questListChanged.Subscribe(*this, [this](const QuestListChangedSignal&) {
        // Signals can arrive before Tick has dropped the departed, so references are checked here.
        for (const auto& character : _roaming)
            if (character) ApplyWanderRadius(*character);
    });
}

void NpcNavigationManager::Tick() {
    // The list is emptied before the loop, so a spawn signalled meanwhile waits for the next tick
    // and doesn't change what is being walked through.
    for (const auto& character : std::exchange(_pendingInitialization, {}))
        if (character) StartRoaming(*character);
    ReleaseArrivals();
    // Must precede the loops below, which use the references without checking them.
    ForgetTheDeparted();
    for (const auto& character : _roaming)
        if (auto* navigation = character->Navigation(); navigation->Tick(_clocks.Delta()))
            _destinationRequests.emplace_back(*navigation);
    KeepViewsClear();
    // One answer a tick spreads out the cost of sampling the mesh and testing for crowding.
    ServeOneDestination();
}

void NpcNavigationManager::OnSpawned(NpcKey npcKey) {
    const Ref<NpcController> spawned = _npcManager.TryGetNpcControllerForKey(npcKey);
    if (!spawned) return;
    // A new body under the same key replaces the old entry; otherwise FindRoaming could still
    // return the earlier one.
    std::erase_if(_roaming, [&](const auto& character) { return character && character->GetNpcKey() == npcKey; });
    if (std::ranges::count(_pendingInitialization, spawned) == 0) _pendingInitialization.push_back(spawned);
}

void NpcNavigationManager::StartRoaming(NpcController& character) {
    SceneObject* spot = character.Object().Parent();
    if (!spot || !spot->FindAbove<NpcLocatorCollection>()) return;  // it has gone back to the pool since
    if (!character.Navigation())
        return KivoWorldLog.Error(fmt::format("NPC {} is missing a NpcNavigationController", EnumName(character.GetNpcKey())));

    // Asked once, so that the hold set in Initialize and the entry in `_heldForArrival` agree. A
    // hold without an entry would not be released by ReleaseArrivals.
    const bool isArriving = IsArriving(character);
    if (!character.Navigation()->Initialize(_config, *spot, isArriving)) return;
    ApplyWanderRadius(character);
    _roaming.emplace_back(character);
    _destinationRequests.reserve(_roaming.size());  // all may ask in one frame
    if (!isArriving) return;
    _heldForArrival.emplace_back(character);
    // Works because Initialize has already posted the character; an unposted one has no view to
    // clear.
    ClearViewOf(*character.Navigation());
}

void NpcNavigationManager::ReleaseArrivals() {
    // Runs backwards so that erasing doesn't shift entries still to be visited: of three, erasing
    // index 1 moves the last one down, and that one has been seen already.
    for (auto i = std::ssize(_heldForArrival) - 1; i >= 0; --i) {
        const auto character = _heldForArrival[i].Lock();
        if (character && IsArriving(*character)) continue;
        if (character) character->Navigation()->ReleaseForArrival();
        _heldForArrival.erase(_heldForArrival.begin() + i);
    }
}

void NpcNavigationManager::ForgetTheDeparted() {
    std::erase_if(_roaming, [this](const Ref<NpcController>& character) {
        // Compares bodies, not keys, so an old body is dropped even when its character has since
        // come back in another.
        return !character || _npcManager.TryGetNpcControllerForKey(character->GetNpcKey()) != &*character;
    });
}

void NpcNavigationManager::KeepViewsClear() const {
    for (const auto& posted : _roaming)
        if (posted->Navigation()->IsPosted())
            for (const auto& other : _roaming) other->Navigation()->StopBeforeViewOf(*posted->Navigation());
}

void NpcNavigationManager::ServeOneDestination() {
    // A body may have gone while its request waited in the queue.
    std::erase_if(_destinationRequests, [](const auto& navigation) { return !navigation; });
    if (_destinationRequests.empty()) return;
    _destinationRequests.front()->ServeDestination(_roaming);
    _destinationRequests.erase(_destinationRequests.begin());
}

NpcNavigationController* NpcNavigationManager::FindRoaming(NpcKey npcKey) const {
    for (const auto& character : _roaming)
        if (character && character->GetNpcKey() == npcKey) return character->Navigation();
    return nullptr;
}

void NpcNavigationManager::Post(NpcKey npcKey, PostReason reason) {
    auto* posted = FindRoaming(npcKey);
    if (!posted) return;
    // Posting comes first, because the view tests answer false for a character that isn't posted.
    posted->Post(reason);
    ClearViewOf(*posted);
}

void NpcNavigationManager::ClearViewOf(const NpcNavigationController& posted) {
    // Everyone gets the whole list too, so that a place to step aside to can be checked against
    // the other characters.
    for (const auto& character : _roaming)
        if (auto* other = character ? character->Navigation() : nullptr) other->MakeWayFor(posted, _roaming);
}

void NpcNavigationManager::Release(NpcKey npcKey, PostReason reason) {
    if (auto* navigation = FindRoaming(npcKey)) navigation->Release(reason);
}

// The welcome has no partner, but the mascot who speaks in it must not stroll off in the middle of a sentence.
void NpcNavigationManager::HoldSpeaker(NpcKey speaker) {
    // Lets the previous speaker go before holding the new one. When the same character speaks
    // again, it is released and posted anew.
    Release(std::exchange(_speaker, speaker), PostReason::Dialogue);
    // Goes straight to the navigation, so the others aren't sent aside as in Post; KeepViewsClear
    // still stops walkers before the speaker's view.
    if (auto* navigation = FindRoaming(speaker)) navigation->PostForDialogue();
}

void NpcNavigationManager::EndDialogue(NpcKey partner) {
    _isWithoutPartner = false;
    // Partner and speaker are both released, whichever was held; releasing a character that isn't
    // posted changes nothing.
    Release(partner, PostReason::Dialogue);
    Release(std::exchange(_speaker, NpcKey::None), PostReason::Dialogue);
}

void NpcNavigationManager::ApplyWanderRadius(const NpcController& character) const {
    // A character with an open quest gets its own radius, and SetWanderRadius does nothing if that
    // is already in force.
    character.Navigation()->SetWanderRadius(HasOpenQuest(character.GetNpcKey()) ? _config.QuestWanderRadius
                                                                                : _config.FreeWanderRadius);
}

bool NpcNavigationManager::HasOpenQuest(NpcKey giver) const {
    return _questManager.GetQuestCount(QuestState::Acquired, giver) > 0 ||
           _questManager.GetQuestCount(QuestState::Accepted, giver) > 0 || _questManager.HasHeldQuest(giver);
}

bool NpcNavigationManager::IsArriving(const NpcController& character) const {
    return _unlockPresenter.IsArriving(character.GetNpcKey());
}
