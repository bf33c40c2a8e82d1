/*
 * Carries a character from the unlock signal to its arrival. The signal reserves it by suppressing
 * its home spawn; PresentAsync later picks a free spot, spawns it there, waits out the dialogue
 * gate and lets the spot play the reveal, with the introduction passed along as a callback. A
 * successful spawn turns the reservation into a pin on the spot's key. A withdrawal releases only
 * the reservations that have not become pins.
 */
#include "Unlocks/Arrivals/NpcUnlockPresenter.h"

#include "Dialogue/IDialogueManager.h"
#include "Dialogue/IPostDialogueGate.h"
#include "Foundation/KivoWorldLog.h"
#include "Interaction/DialogueBehaviour.h"
#include "Loop/Waits.h"
#include "Maths/IListExtensions.h"
#include "Npc/INpcManager.h"
#include "Npc/INpcUnlocks.h"
#include "Npc/NpcController.h"
#include "Npc/NpcRegistry.h"
#include "Records/EnumNames.h"
#include "Tasks/Finally.h"
#include "Unlocks/Arrivals/NpcUnlockSpot.h"

#include <fmt/format.h>

NpcUnlockPresenter::NpcUnlockPresenter(INpcManager& npcs, const INpcUnlocks& npcUnlocks, IWorldLevelUnlocks& unlocks,
                                       const NpcRegistry& registry, IUnlockPresentationQueue& queue,
                                       const IPostDialogueGate& gate, const IDialogueManager& dialogue,
                                       ISubscriber<DialogueCompletedSignal>& dialogueCompleted,
                                       ISubscriber<DialogueCanceledSignal>& dialogueCanceled,
                                       ISubscriber<ContentUnlockedSignal>& unlocked)
    : _npcs(npcs),
      _npcUnlocks(npcUnlocks),
      _unlocks(unlocks),
      _registry(registry),
      _queue(queue),
      _gate(gate),
      _dialogue(dialogue),
      _dialogueCompleted(dialogueCompleted),
      _dialogueCanceled(dialogueCanceled) {
    unlocked.Subscribe(*this, [this](const ContentUnlockedSignal& unlock) {
        if (const auto npcKey = Resolve(unlock)) Reserve(*npcKey);
    });
    _unlocks.Withdrawn().Subscribe(*this, [this] { ReleaseReservations(); });
    _queue.Register(*this);
}

// Only those who have a home arrive. The others stand where the day's content puts them.
std::optional<NpcKey> NpcUnlockPresenter::Resolve(const ContentUnlockedSignal& unlock) const {
    if (unlock.UnlockType != UnlockType::Character) return std::nullopt;
    const auto npcKey = _npcUnlocks.TryGetNpcKeyForUnlockId(unlock.UnlockId);
    const NpcEntry* entry = npcKey ? _registry.TryGetNpcEntry(*npcKey) : nullptr;
    return entry && entry->LocatorKey ? npcKey : std::nullopt;
}

void NpcUnlockPresenter::Reserve(NpcKey npcKey) {
    _npcs.SuppressHomeSpawn(npcKey);
    // A pinned character already has its place, so it stays out of the set that a withdrawal
    // releases.
    if (!_pinnedSpotKeys.contains(npcKey)) _unplacedReservations.insert(npcKey);
}

void NpcUnlockPresenter::ReleaseReservations() {
    // Tells an ArriveAsync that is still waiting for its spawn that its reservation is gone. If
    // the character has been reserved anew meanwhile, a failure of the old spawn then leaves the
    // new reservation alone.
    ++_courseVersion;
    for (const NpcKey npcKey : std::exchange(_unplacedReservations, {})) _npcs.ReleaseHomeSpawn(npcKey);
}

void NpcUnlockPresenter::RegisterSpot(NpcUnlockSpot& spot) {
    if (std::ranges::count(_spots, Ref(spot))) return;
    _spots.emplace_back(spot);

    // Pins hold locator keys, so a spot that registers after its predecessor has gone still finds
    // the character that belongs to it, and brings it back if it is unlocked and has no body.
    const auto pinned = std::ranges::find_if(_pinnedSpotKeys, [&](const auto& pin) { return pin.second == spot.LocatorKey(); });
    if (pinned == _pinnedSpotKeys.end()) return;
    const NpcKey npcKey = pinned->first;
    if (_npcUnlocks.IsUnlocked(npcKey) && !_npcs.TryGetNpcControllerForKey(npcKey))
        _npcs.SpawnNpcAtLocatorAsync(npcKey, spot.Locator()).Forget();
}

void NpcUnlockPresenter::UnregisterSpot(NpcUnlockSpot& spot) {
    // Also drops entries whose spot no longer exists.
    std::erase_if(_spots, [&](const auto& one) { return !one || &*one == &spot; });
}

Ref<NpcUnlockSpot> NpcUnlockPresenter::PickFreeSpot() const {
    auto spots = _spots;
    // Filters a copy, so occupied spots stay registered for later arrivals. An empty key means
    // that the spot has no locator.
    std::erase_if(spots, [this](const auto& spot) {
        return !spot || spot->LocatorKey().empty() || _npcs.IsLocatorOccupied(spot->LocatorKey());
    });
    return IListExtensions::Random(spots);
}

Task<> NpcUnlockPresenter::PresentAsync(ContentUnlockedSignal unlock, CancelToken token) {
    const auto npcKey = Resolve(unlock);
    if (!npcKey) co_return;
    // Comes before the checks below, so the unlock counts as presented even if the character
    // already has a body or no spot is free.
    _unlocks.MarkPresented(unlock.UnlockId);
    if (_npcs.TryGetNpcControllerForKey(*npcKey)) co_return;
    const auto spot = PickFreeSpot();
    if (!spot)
        co_return KivoWorldLog.Error(
            fmt::format("No free NPC unlock spot for {}; it will not spawn until the next launch", EnumName(*npcKey)));

    _npcs.SuppressQuestIndicator(*npcKey);
    _arriving.insert(*npcKey);
    // Runs however the arrival ends, by cancellation or exception too, so the indicator does not
    // stay suppressed.
    const Finally end([&] {
        _arriving.erase(*npcKey);
        _npcs.ReleaseQuestIndicator(*npcKey);
    });
    co_await ArriveAsync(*npcKey, spot, token);
}

Task<> NpcUnlockPresenter::ArriveAsync(NpcKey npcKey, Ref<NpcUnlockSpot> spot, CancelToken token) {
    // Copied before the spawn, because the spot may be gone when it finishes and the pin still
    // needs the key.
    const std::string spotKey = spot->LocatorKey();
    const int courseVersion = _courseVersion;
    if (!co_await _npcs.SpawnNpcAtLocatorAsync(npcKey, spot->Locator())) {
        // Gives the home back only if no withdrawal came during the spawn and the character was
        // still reserved.
        if (courseVersion == _courseVersion && _unplacedReservations.erase(npcKey)) _npcs.ReleaseHomeSpawn(npcKey);
        co_return;
    }
    _pinnedSpotKeys[npcKey] = spotKey;
    _unplacedReservations.erase(npcKey);
    // A withdrawal during the spawn may have released the home, so it is suppressed again now that
    // the character stands here.
    _npcs.SuppressHomeSpawn(npcKey);

    while (_gate.IsDialogueGateActive()) co_await NextFrame(token);
    // The loop looks at the token only while the gate is active; this covers a gate that was open
    // from the start.
    token.ThrowIfCancelled();
    // Fetched after the waiting, during which the body may have gone.
    const Ref<NpcController> controller = _npcs.TryGetNpcControllerForKey(npcKey);
    if (!spot || !controller) co_return;
    const auto playIntro = [this, controller](CancelToken arrival) { return TryPlayIntroAsync(controller, std::move(arrival)); };
    co_await spot->PlayAsync(controller, playIntro, token);
}

Task<bool> NpcUnlockPresenter::TryPlayIntroAsync(Ref<NpcController> controller, CancelToken token) {
    if (!controller || !controller->Dialogue()) co_return false;
    const NpcKey npcKey = controller->GetNpcKey();
    const std::string nodeName = NpcHelper::GetIntroNodeName(npcKey);
    if (!_dialogue.HasNode(nodeName)) co_return false;

    Completion<> ended;
    // Declared after the completion, so it goes first and the handlers do not outlast what they
    // refer to.
    const Lifetime listening(*this);
    const auto onEnded = [&ended, npcKey](const auto& signal) {
        if (signal.NpcKey == npcKey) ended.Complete();
    };
    // Both subscriptions precede TryTalk, so a conversation that ends at once is not missed.
    // Cancelling it counts as an end like completing it.
    _dialogueCompleted.Subscribe(listening, onEnded);
    _dialogueCanceled.Subscribe(listening, onEnded);
    if (!controller->Dialogue()->TryTalk({nodeName})) co_return false;
    co_await ended.Result().Later(token);
    co_return true;
}
