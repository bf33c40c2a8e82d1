/*
 * Stages one arrival at a time: it waits for conversations, aims the glow and the camera at the
 * scene, plays the timeline, and then lets the introduction take over or returns the camera
 * itself. Each run has a shared Arrival with its own cancellation, and _arrival points to the
 * current one. Timeline messages reach the character through it, and End touches the player only
 * for the run that is still current.
 */
#include "Unlocks/Arrivals/NpcUnlockSpot.h"

#include "Audio/ISfxManager.h"
#include "Dialogue/ConversationSignals.h"
#include "Dialogue/IPostDialogueGate.h"
#include "Npc/NpcController.h"
#include "Tasks/Finally.h"
#include "Unlocks/INpcUnlockPresenter.h"

NpcController* NpcUnlockSpot::Arrival::Character() const {
    return Controller && Controller->GetNpcKey() == NpcKey ? &*Controller : nullptr;
}

void NpcUnlockSpot::Construct(INpcUnlockPresenter& presenter, ICameraController& cameraController, ISfxManager& sfxManager,
                              const IPostDialogueGate& gate, ISubscriber<DialogueStartedSignal>& dialogueStarted) {
    _presenter = &presenter;
    _sfxManager = &sfxManager;
    _gate = &gate;
    _player = MakeShared<UnlockRevealPlayer>(*this, _unlockPlayableDirector, _unlockCamera, cameraController,
                                             _postUnlockCameraHoldSeconds, &gate, &dialogueStarted);
    dialogueStarted.Subscribe(*this, [this](const DialogueStartedSignal&) {
        // A conversation that starts during the reveal stops later timeline messages from moving
        // the character. ShowAsync allows them only after its wait for conversations.
        if (_arrival) _arrival->AllowsAnimation = false;
    });
}

void NpcUnlockSpot::OnStarted() { _presenter->RegisterSpot(*this); }

void NpcUnlockSpot::OnDestroyed() {
    if (_presenter) _presenter->UnregisterSpot(*this);
}

Task<> NpcUnlockSpot::PlayAsync(Ref<NpcController> controller, PlayIntro playIntro, CancelToken token) {
    const NpcKey npcKey = controller ? controller->GetNpcKey() : NpcKey::None;
    const auto arrival = std::make_shared<Arrival>(CancelSource({token, Ended()}), controller, npcKey);
    // The new arrival is in place before the old one is cancelled, so the End of the old one finds
    // itself replaced and leaves the player alone.
    if (const auto previous = std::exchange(_arrival, arrival)) previous->Cancellation.Cancel();
    const Finally end([&] { End(arrival); });
    co_await ShowAsync(arrival, std::move(playIntro));
    // Not reached when ShowAsync throws, which is how End tells an arrival that was cut short.
    arrival->IsComplete = true;
}

Task<> NpcUnlockSpot::ShowAsync(std::shared_ptr<Arrival> arrival, PlayIntro playIntro) {
    const CancelToken token = arrival->Cancellation;
    co_await _player->WaitForConversationAsync(token);
    arrival->AllowsAnimation = true;
    if (const auto* character = arrival->Character()) _player->BindGlowTarget(character->GetUnlockGlowTarget());
    _player->PoseAtFirstFrame();
    co_await _player->FocusCameraAsync(token);

    if (_player->HasDirector()) _sfxManager->Play(_arrivalSfx);
    co_await _player->PlayTimelineAsync(token);
    if (auto* character = arrival->Character()) character->EndUnlock();

    if (playIntro && co_await playIntro(token)) co_return;
    co_await _player->HoldAndResetCameraAsync(token);
}

void NpcUnlockSpot::End(const std::shared_ptr<Arrival>& arrival) {
    // A second call after a full run; it matters for one that was cut off before its timeline
    // ended.
    if (auto* character = arrival->Character()) character->EndUnlock();
    if (_arrival != arrival) return;  // the timeline and the camera are a later arrival's
    _arrival = nullptr;
    // With the spot itself ending, the player is left as it is.
    if (Ended().IsCancelled()) return;
    _player->ClearGlowTarget();
    if (!arrival->IsComplete) _player->Abort();
}

void NpcUnlockSpot::OnSceneMessage(std::string_view method, const std::string&) {
    auto* character = _arrival && _arrival->AllowsAnimation ? _arrival->Character() : nullptr;
    if (!character || _gate->IsDialogueGateActive()) return;
    if (method == "OnUnlockBuildIn") character->PlayUnlockPhase(CharacterUnlockPhase::BuildIn);
    if (method == "OnUnlockDrop") character->PlayUnlockPhase(CharacterUnlockPhase::Drop);
    if (method == "OnUnlockLand") character->PlayUnlockPhase(CharacterUnlockPhase::Land);
}
