/*
 * Runs the close-up of an object: it takes the view for a shot, tells when the camera has nearly
 * arrived, and gives the view back. OnInteract and FocusAlternate lead to Focus, which places the
 * camera, fades occluders, takes the view and starts Settle. The end of an interaction and the
 * loss of the view lead to Release. Settling and a delayed release share _sequence, so that
 * starting one ends the other, while _pin follows the anchor separately.
 */
#include "Camera/CameraFocusBehaviour.h"

#include "Camera/ICameraController.h"
#include "Camera/ICameraOccluderFader.h"
#include "Cameras/VirtualCamera.h"
#include "Foundation/KivoWorldLog.h"
#include "Physics/Collider.h"
#include "Scene/SceneObject.h"

void CameraFocusBehaviour::Shot::GoHome() const {
    if (Camera) Camera->GetTransform().SetLocalPosition(Home);
}

void CameraFocusBehaviour::Construct(ICameraController& cameraController, ICameraOccluderFader& occluderFader,
                                     const Clocks& clocks) {
    _cameraController = &cameraController;
    _occluderFader = &occluderFader;
    _clocks = &clocks;
}

void CameraFocusBehaviour::OnCreated() {
    // Home has to be read before any focus moves the camera, since GoHome restores it and
    // PlaceAtAnchor uses it as an offset.
    if (_focusCamera) _main = {_focusCamera, _focusCamera->GetTransform().LocalPosition()};
}

void CameraFocusBehaviour::OnDisabled() {
    StopSequences();
    _onViewLost.Dispose();
    EndAlternateFocus();
    _isInteracting = false;
    FadeOccludersIn();
}

void CameraFocusBehaviour::OnInteract() {
    KivoWorldLog.Debug("Focus interaction started on '" + Object().Name + "'");
    // A hold that was requested during an earlier focus doesn't carry over.
    _earliestReleaseTime = 0;
    StopSequences();
    EndAlternateFocus();
    if (!_main.Camera) {
        // No camera will move, so nobody has to wait.
        _isSettled = true;
        return;
    }
    _isInteracting = true;
    Focus(_main);
}

bool CameraFocusBehaviour::OnDeinteract() {
    KivoWorldLog.Debug("Focus interaction ended on '" + Object().Name + "'");
    // Read before Release, which may change the state.
    const bool wasFocused = _cameraController->CurrentState() != CameraState::Default;
    // At game time 12, a release time of 12.5 leaves half a second to hold. Without a request the
    // result isn't positive, and the release comes at once.
    const double hold = std::exchange(_earliestReleaseTime, 0) - _clocks->Game();
    _sequence.Restart();
    if (hold > 0)
        ReleaseAfter(hold, _sequence).Forget();
    else
        Release();
    return wasFocused;
}

void CameraFocusBehaviour::RequestDeinteractHold(float holdSeconds) {
    // A shorter request never cuts a longer one.
    _earliestReleaseTime = std::max(_earliestReleaseTime, _clocks->Game() + holdSeconds);
}

void CameraFocusBehaviour::FocusAlternate(VirtualCamera& camera, const FramedBounds& framedBounds) {
    KivoWorldLog.Debug("Alternate focus '" + camera.Name() + "' started on '" + Object().Name + "'");
    StopSequences();
    // For the same camera, Home must not be read again: the pin may have moved the camera since.
    if (_alternate.Camera != camera) {
        EndAlternateFocus();
        _alternate = {camera, camera.GetTransform().LocalPosition()};
    }
    _isAlternateLive = true;
    Focus(_alternate, framedBounds);
}

void CameraFocusBehaviour::RestoreFocus() {
    if (!_isAlternateLive) return;
    KivoWorldLog.Debug("Alternate focus ended on '" + Object().Name + "'");
    StopSequences();
    EndAlternateFocus();
    // An alternate shot can also run without an interaction, and then there is no main shot to go
    // back to.
    if (_isInteracting && _main.Camera)
        Focus(_main);
    else
        Release();
}

void CameraFocusBehaviour::Focus(const Shot& shot, const FramedBounds& framedBounds) {
    _isSettled = false;
    // Placed at once, because the fade below needs the final position. PinPose then repeats it
    // every frame.
    if (PlaceAtAnchor(shot)) {
        _pin.Restart();
        PinPose(shot, _pin).Forget();
    }
    if (!shot.Camera->IsLive()) shot.Camera->DropDamping();
    FadeOccludersOut(shot.Camera->GetTransform().Position(), framedBounds ? std::optional(framedBounds()) : std::nullopt);
    // Going from the main shot to the alternate one ends this object's own earlier use. With the
    // old watch still in place, that would count as a lost view and release the new focus.
    _onViewLost.Dispose();
    _view = _cameraController->FocusOnObject(*shot.Camera.Lock());
    _onViewLost.Watch(_view, [this] { OnViewLost(); });
    _sequence.Restart();
    Settle(_sequence).Forget();
}

void CameraFocusBehaviour::StopSequences() {
    _sequence.End();
    _pin.End();
}

void CameraFocusBehaviour::EndAlternateFocus() {
    // The flag makes a second call do nothing.
    if (std::exchange(_isAlternateLive, false)) _alternate.GoHome();
}

void CameraFocusBehaviour::Release() {
    // Giving the view back may end the use, so the watch goes first, or OnViewLost would call
    // Release again.
    _onViewLost.Dispose();
    _pin.End();
    EndAlternateFocus();
    _isInteracting = false;
    _main.GoHome();
    _cameraController->GiveBack(_view);
    FadeOccludersIn();
}

// Somebody else has the view now, so nobody need wait for the close-up.
void CameraFocusBehaviour::OnViewLost() {
    StopSequences();
    _isSettled = true;
    Release();
}

Task<> CameraFocusBehaviour::ReleaseAfter(double seconds, CancelToken token) {
    co_await Delay(seconds, token);
    // Not reached if a new focus ends _sequence during the delay.
    Release();
}

Task<> CameraFocusBehaviour::Settle(CancelToken token) {
    // The minimum time keeps the loop from ending in the first frames just because no transition
    // is reported yet.
    for (float elapsed = 0; elapsed < _establishSeconds || _cameraController->IsTransitioning();) {
        elapsed += _clocks->Delta();
        if (_cameraController->MoveSecondsRemaining(_establishSeconds, elapsed) <= _settleLeadSeconds) break;
        co_await NextFrame(token);
    }
    _isSettled = true;
}

// After the animation has turned the anchor, and before the mixer reads the camera.
Task<> CameraFocusBehaviour::PinPose(Shot shot, CancelToken token) {
    co_await AtPhase(Phase::BeforeLateUpdate, token);
    while (PlaceAtAnchor(shot)) co_await NextFrame(token, Phase::BeforeLateUpdate);
}

bool CameraFocusBehaviour::PlaceAtAnchor(const Shot& shot) {
    if (!_poseAnchor || !shot.Camera) return false;
    // The offset starts at this object, and only the rotation comes from the anchor. A Home of (0,
    // 2, 3) becomes (0, 2, -3) when the anchor is turned by 180 degrees about the vertical.
    shot.Camera->GetTransform().SetPosition(GetTransform().Position() + _poseAnchor->GetTransform().Rotation() * shot.Home);
    return true;
}

void CameraFocusBehaviour::FadeOccludersOut(const Vector3& cameraPosition, std::optional<Bounds> framedBounds) {
    std::optional<Bounds> subject = framedBounds;
    if (const auto* collider = Object().Find<Collider>()) {
        const Bounds whole = collider->WorldBounds();
        // Extents are half sizes, so the inset comes off at both ends: at 0.1, an object 2 high
        // loses 0.2 at the top and 0.2 at the foot, and 1.6 remain.
        subject = Bounds::Around(whole.Centre(), whole.Extents() - Axis::Up * (whole.Size().y * _occluderSubjectInset));
        // Added after the inset, so the framed bounds count in full.
        if (framedBounds) subject->Enclose(*framedBounds);
    }
    // With neither a collider nor framed bounds, nothing fades and there is nothing to fade back
    // in.
    if (!subject) return;
    _occluderFader->FadeOut(Object(), cameraPosition, *subject, _occluderFadeMinSeconds);
    _hasFadedOccluders = true;
}

void CameraFocusBehaviour::FadeOccludersIn() {
    if (std::exchange(_hasFadedOccluders, false)) _occluderFader->FadeIn(Object(), _occluderFadeMinSeconds);
}
