#include "Unlocks/UnlockRevealPlayer.h"

#include "Camera/ICameraController.h"
#include "Cameras/VirtualCamera.h"
#include "Dialogue/ConversationSignals.h"
#include "Dialogue/IPostDialogueGate.h"
#include "Loop/Waits.h"
#include "Timeline/TimelineDirector.h"
#include "Unlocks/Glow/UnlockGlowTrack.h"
#include "Unlocks/UnlockGlowTarget.h"

UnlockRevealPlayer::UnlockRevealPlayer(Ref<TimelineDirector> director, Ref<VirtualCamera> unlockCamera,
                                       ICameraController& cameraController, float holdSeconds, const IPostDialogueGate* gate,
                                       ISubscriber<DialogueStartedSignal>* dialogueStarted)
    : _director(std::move(director)),
      _unlockCamera(std::move(unlockCamera)),
      _cameraController(cameraController),
      _holdSeconds(holdSeconds),
      _gate(gate),
      _dialogueStarted(dialogueStarted) {}

void UnlockRevealPlayer::PoseAtFirstFrame() {
    if (!_director) return;
    _director->SetTime(0);
    _director->Evaluate();
}

void UnlockRevealPlayer::BindGlowTarget(UnlockGlowTarget* target) {
    auto* track = _director ? _director->FindTrack<UnlockGlowTrack>() : nullptr;
    if (!track || !target) return;
    track->Bind(target->Object());
    _director->RebuildGraph();
}

void UnlockRevealPlayer::ClearGlowTarget() {
    if (auto* track = _director ? _director->FindTrack<UnlockGlowTrack>() : nullptr) track->Bind({});
}

bool UnlockRevealPlayer::IsInConversation() const { return _gate && _gate->IsDialogueGateActive(); }

Task<> UnlockRevealPlayer::WaitForConversationAsync(CancelToken token) {
    while (IsInConversation()) co_await NextFrame(token);
    token.ThrowIfCancelled();
}

Task<> UnlockRevealPlayer::FocusCameraAsync(CancelToken token) {
    if (!_unlockCamera) co_return;
    CancelSource blend({token});
    const Lifetime listening(*this);
    if (_dialogueStarted) _dialogueStarted->Subscribe(listening, [&blend](const DialogueStartedSignal&) { blend.Cancel(); });
    _view = _cameraController.FocusOnObject(*_unlockCamera);
    co_await Quietly(_cameraController.WaitForBlendAsync(_view, blend));
    token.ThrowIfCancelled();
}

Task<> UnlockRevealPlayer::PlayTimelineAsync(CancelToken token) {
    if (_director) co_await _director->PlayAsync(token);
}

Task<> UnlockRevealPlayer::HoldAndResetCameraAsync(CancelToken token) {
    if (!_unlockCamera) co_return;
    if (_holdSeconds > 0) co_await Delay(_holdSeconds, token);
    co_await WaitForConversationAsync(token);
    _cameraController.GiveBack(_view);
}

void UnlockRevealPlayer::Abort() {
    if (_director) _director->Stop();
    if (!IsInConversation()) _cameraController.GiveBack(_view);
}
