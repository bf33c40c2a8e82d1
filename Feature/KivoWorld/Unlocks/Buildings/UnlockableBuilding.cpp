/*
 * Switches a building's pieces between locked and unlocked, and plays the reveal when PresentAsync
 * is called. Construct must come before OnStarted, which sets the first look and subscribes to
 * score changes. Later score changes leave the pieces alone while a reveal is queued or running.
 * The source in _reveal marks the reveal in charge, and only that one may reset the pieces when it
 * fails.
 */
#include "Unlocks/Buildings/UnlockableBuilding.h"

#include "Audio/ISfxManager.h"
#include "Loop/Waits.h"
#include "Tasks/Finally.h"
#include "Tasks/WhenAll.h"
#include "UI/Markers/ZonePoiMarker.h"
#include "Unlocks/Buildings/BuildingPlot.h"
#include "Unlocks/Buildings/StaggeredPropDrop.h"

void UnlockableBuilding::Construct(IWorldLevelUnlocks& unlocks, IUnlockPresentationQueue& queue,
                                   ICameraController& cameraController, ISfxManager& sfxManager, const IPostDialogueGate& gate,
                                   ISubscriber<DialogueStartedSignal>& dialogueStarted) {
    _unlocks = &unlocks;
    _queue = &queue;
    _sfxManager = &sfxManager;
    _player = MakeShared<UnlockRevealPlayer>(*this, _unlockPlayableDirector, _unlockCamera, cameraController,
                                             _postUnlockCameraHoldSeconds, &gate, &dialogueStarted);
}

void UnlockableBuilding::OnStarted() {
    _queue->Register(*this);
    // Nobody will ask for a reveal that is owed but not queued.
    if (_unlocks->ShouldReveal(_unlockId) && !_queue->IsPending(_unlockId)) _unlocks->MarkPresented(_unlockId);
    SetEverything(IsUnlocked() && !IsHiddenByReveal());
    _unlocks->Changed().Subscribe(*this, [this](const WorldScoreChangedSignal& score) { OnScoreChanged(score); });

    if (!_staggeredPropDrop) return;
    _staggeredPropDrop->HeroLanded.Subscribe(*this, [this] { SetLandingFx(true); });
    _staggeredPropDrop->Completed.Subscribe(*this, [this] { SetZoneMarker(true); });
}

void UnlockableBuilding::OnDestroyed() {
    if (_queue) _queue->Unregister(*this);
}

bool UnlockableBuilding::IsHiddenByReveal() const {
    // PresentAsync marks the unlock as presented at its start, so from then on _reveal alone keeps
    // this true.
    return _reveal || (_unlocks->ShouldReveal(_unlockId) && _queue->IsPending(_unlockId));
}

void UnlockableBuilding::OnScoreChanged(const WorldScoreChangedSignal& score) {
    if (score.IsInitialForCourse) return SetEverything(IsUnlocked());
    if (IsHiddenByReveal()) return;
    SetLook(IsUnlocked());
    SetZoneMarker(IsUnlocked());
}

bool UnlockableBuilding::CanPresent(const ContentUnlockedSignal& unlock) const {
    // Without the check for an empty id, a building that has none would match an unlock that has
    // none.
    return !_unlockId.empty() && unlock.UnlockType == UnlockType::Building && unlock.UnlockId == _unlockId;
}

Task<> UnlockableBuilding::PresentAsync(ContentUnlockedSignal, CancelToken token) {
    _unlocks->MarkPresented(_unlockId);
    const auto reveal = std::make_shared<CancelSource>(CancelSource({token, Ended()}));
    // The new source is in place before the old one is cancelled, so the old reveal's AbortReveal
    // finds another in charge and leaves the pieces alone.
    if (const auto previous = std::exchange(_reveal, reveal)) previous->Cancel();
    const Finally end([&] { AbortReveal(reveal); });
    co_await UnlockAsync(*reveal);
    // Cleared before the guard runs, so after a success AbortReveal returns at once.
    if (_reveal == reveal) _reveal = nullptr;
}

Task<> UnlockableBuilding::UnlockAsync(CancelToken token) {
    co_await _player->WaitForConversationAsync(token);
    SetLandingFx(false);
    SetZoneMarker(false);
    co_await _player->FocusCameraAsync(token);
    if (_plot) co_await _plot->PlayBuildInAsync(token);
    token.ThrowIfCancelled();  // before the props are hidden, which only playing undoes

    SetLook(true);
    _player->PoseAtFirstFrame();
    // No await lies between showing the props and hiding them for their turn, so they aren't seen
    // at rest in between.
    if (_staggeredPropDrop) _staggeredPropDrop->Arm();
    if (_player->HasDirector()) _sfxManager->Play(_revealSfx);
    std::vector parts{_player->PlayTimelineAsync(token)};
    if (_staggeredPropDrop) parts.push_back(_staggeredPropDrop->PlayAsync(token));
    co_await WhenAll(std::move(parts));

    // Needed without a StaggeredPropDrop, as no event then turns on the landing effects and the
    // marker.
    SetEverything(true);
    co_await _player->HoldAndResetCameraAsync(token);
}

// After a failure as after a cancellation.
void UnlockableBuilding::AbortReveal(const std::shared_ptr<CancelSource>& reveal) {
    if (_reveal != reveal) return;  // it is complete, or a later one has taken over
    _reveal = nullptr;
    reveal->Cancel();
    // When the component itself is ending, its pieces and the player are left as they are.
    if (Ended().IsCancelled()) return;
    _player->Abort();
    // The look follows the world level, not how far the reveal got.
    SetEverything(IsUnlocked());
}

void UnlockableBuilding::SetEverything(bool isUnlocked) {
    SetLook(isUnlocked);
    SetLandingFx(isUnlocked);
    SetZoneMarker(isUnlocked);
}

void UnlockableBuilding::SetLook(bool isUnlocked) {
    if (_lockedState) _lockedState->SetActive(!isUnlocked);
    if (_unlockedState) _unlockedState->SetActive(isUnlocked);
    if (_unlockedProps) _unlockedProps->SetActive(isUnlocked);
    if (_plot) _plot->SetUnlocked(isUnlocked);
}

void UnlockableBuilding::SetLandingFx(bool isOn) {
    for (const auto& effect : _landingFx)
        if (effect) effect->SetActive(isOn);
}

void UnlockableBuilding::SetZoneMarker(bool isOn) {
    if (!_zonePoiMarker) return;
    if (isOn)
        _zonePoiMarker->EnablePoiMarker();
    else
        _zonePoiMarker->DisablePoiMarker();
}
