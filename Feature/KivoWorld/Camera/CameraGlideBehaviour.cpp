/*
 * Answers pan requests by moving a virtual camera of its own a step per frame. HandleRequest
 * refuses a request, keeps it waiting or passes it to Begin, which works out the target and takes
 * the view. LateUpdate starts a waiting request once the transition is over, ends a glide that has
 * lost the view, and otherwise leaves the movement to Advance. EndPan clears the glide and the
 * waiting request and publishes the outcome.
 */
#include "Camera/CameraGlideBehaviour.h"

#include "Camera/ICameraController.h"
#include "Camera/MathUtils.h"
#include "Cameras/VirtualCamera.h"
#include "Display/Camera.h"
#include "Foundation/KivoWorldLog.h"
#include "Records/EnumNames.h"
#include "Scene/Transform.h"

#include <fmt/format.h>

namespace {

// Gives nothing if the ray through the middle of the screen misses the ground.
std::optional<Vector3> GroundAtScreenCentre(const Camera& camera) {
    const View view = camera.GetView();
    return MathUtils::TryProjectToGround(view.ScreenToRay(view.Pixels() / 2.0f));
}

std::string ToText(const Vector3& place) { return fmt::format("({:.2f}, {:.2f}, {:.2f})", place.x, place.y, place.z); }

}  // namespace

void CameraGlideBehaviour::Construct(ICameraController& cameraController, ISubscriber<PanToPositionSignal>& panRequests,
                                     IPublisher<CameraPanEndedSignal>& panEnded, const Clocks& clocks) {
    _cameraController = &cameraController;
    _panRequests = &panRequests;
    _panEnded = &panEnded;
    _clocks = &clocks;
}

void CameraGlideBehaviour::OnStarted() {
    _panRequests->Subscribe(*this, [this](const auto& request) { HandleRequest(request); });
}

void CameraGlideBehaviour::OnDestroyed() {
    // Whoever waits for the answer still gets one when the object goes.
    if (_panning || _waiting) EndPan(false);
}

void CameraGlideBehaviour::HandleRequest(const PanToPositionSignal& request) {
    if (const CameraState state = _cameraController->CurrentState(); state != CameraState::Default) {
        KivoWorldLog.Debug(fmt::format("Ignoring camera pan to {}: camera is {}", ToText(request.Position), EnumName(state)));
        return _panEnded->Publish({.Arrived = false});
    }
    // A running glide takes the new target at once, because its own blend may be the transition
    // that is reported.
    if (_panning || !_cameraController->IsTransitioning()) return Begin(request);
    _waiting = request;
    // Cancelled as soon as a different camera is taken, which makes LateUpdate drop the waiting
    // request.
    _whileWaiting = _cameraController->UntilTaken();
}

void CameraGlideBehaviour::Begin(const PanToPositionSignal& request) {
    const Camera* view = _cameraController->RenderCamera();
    const auto aimed = view ? GroundAtScreenCentre(*view) : std::nullopt;
    if (!aimed) {
        KivoWorldLog.Warning("Skipping camera pan to " + ToText(request.Position) +
                             ": screen-center ray missed the ground plane");
        return _panEnded->Publish({.Arrived = false});
    }

    KivoWorldLog.Debug("Panning camera to " + ToText(request.Position));
    _panning = true;
    _arrivalDistance = request.ArrivalDistance;
    // Starts from what is on the screen, not from the default camera, so the picture doesn't jump.
    _currentPosition = view->GetTransform().Position();
    // The camera shifts as far as the ground point in the middle has to, and keeps its height.
    // Aimed at (2, 0, 3) with (10, 1, 7) requested, a camera at (0, 20, -10) goes to (8, 20, -6).
    _toPosition = _currentPosition + (request.Position - *aimed) * Vector3(1, 0, 1);
    _camera->GetTransform().SetPosition(_currentPosition);
    // Taking the same camera again during a glide returns the use that already runs, so a new
    // target doesn't interrupt it.
    _view = _cameraController->SetActiveCamera(*_camera.Lock());
}

void CameraGlideBehaviour::LateUpdate() {
    // Checked before the next line, which would otherwise start a glide against the camera that
    // has just taken the view.
    if (_waiting && _whileWaiting.IsCancelled()) EndPan(false);
    if (_waiting && !_cameraController->IsTransitioning()) Begin(*std::exchange(_waiting, {}));
    if (!_panning) return;
    if (!_view.Lasts()) {
        KivoWorldLog.Debug("Camera pan interrupted; another transition owns the camera");
        return EndPan(false);
    }
    // Until the camera is live it stays at its start, so that no part of the way is lost unseen.
    if (_camera->IsLive()) Advance();
}

void CameraGlideBehaviour::Advance() {
    // Each step covers a share of what is left: at 2 per second and frames of 0.02 s that is 4
    // percent, so 10 becomes 9.6. The clamp keeps a long frame from overshooting.
    const Vector3 before =
        std::exchange(_currentPosition, Mix(_currentPosition, _toPosition, Clamp01(_panLerpSpeed * _clocks->Delta())));
    _camera->GetTransform().SetPosition(_currentPosition);
    // Far from the origin the steps get too small for a float before the distance gets to nothing.
    const bool isStuck = _clocks->Delta() > 0 && _currentPosition == before;
    // The steps shrink with the distance, so the lower bound lets a glide with an arrival distance
    // of zero end as well.
    if (!isStuck && Distance(_currentPosition, _toPosition) > std::max(_arrivalDistance, 1e-4f)) return;

    KivoWorldLog.Debug("Camera pan finished");
    // The default camera takes over at the glide's end, so that the view doesn't jump back.
    _cameraController->UpdateDefaultCameraPosition(_toPosition);
    // This ends the glide's own use too, but EndPan clears _panning before LateUpdate can take
    // that for an interruption.
    _cameraController->ResetToDefault();
    EndPan(true);
}

void CameraGlideBehaviour::EndPan(bool arrived) {
    // Both are cleared before the signal goes out, so that a subscriber may ask for the next pan
    // right away.
    _panning = false;
    _waiting.reset();
    _panEnded->Publish({arrived});
}
