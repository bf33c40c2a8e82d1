/*
 * Turns drags, flings and pinches into a smoothly moving view of the ground. The input handlers
 * change only the targets and the fling's velocity; LateUpdate keeps the aimed point in bounds,
 * lets the current values follow their targets and writes the transform. While the camera isn't
 * live, LateUpdate stops the pan instead and leaves the transform alone. Construct must run first,
 * as it derives the distance and the aimed point from the transform's pose.
 */
#include "Camera/CameraPanBehaviour.h"

#include "Camera/ICameraController.h"
#include "Camera/MathUtils.h"
#include "Cameras/VirtualCamera.h"
#include "Display/Camera.h"
#include "Maths/Smoothing.h"
#include "Scene/Transform.h"
#include "Tracking/IKivoWorldTrackingCoordinator.h"

namespace {

constexpr float DragVelocityWeight = 0.4f;  // of the newest frame in the drag's smoothed velocity
constexpr float SlowestFling = 0.01f;
constexpr float LowestSpeaker = 0.145f;  // of the screen's height, below its middle

// How far the ground in the middle of the screen has to move to follow a finger.
Vector2 ScreenDeltaToWorld(const Camera& camera, Vector2 screenDelta) {
    // Measured from the middle and not from the finger, so the same stroke pans equally far
    // anywhere on the screen. If either ray misses the ground, there is no pan.
    const View view = camera.GetView();
    const Vector2 centre = view.Pixels() / 2.0f;
    const auto from = MathUtils::TryProjectToGround(view.ScreenToRay(centre));
    const auto to = MathUtils::TryProjectToGround(view.ScreenToRay(centre + screenDelta));
    return from && to ? MathUtils::OnGround(*to - *from) : Vector2(0);
}

}  // namespace

void CameraPanBehaviour::Construct(ICameraController& cameraController, ISubscriber<InputPinchEvent>& pinches,
                                   ISubscriber<InputDragEvent>& drags, ISubscriber<InputPressEvent>& presses,
                                   IKivoWorldTrackingCoordinator& trackingCoordinator, const Clocks& clocks) {
    _cameraController = &cameraController;
    _trackingCoordinator = &trackingCoordinator;
    _clocks = &clocks;

    const Vector3 position = GetTransform().Position();
    _fixedRotation = GetTransform().Rotation();
    _forward = GetTransform().Forward();
    // The length of the view ray down to height 0: a height of 30 with a _forward.y of -0.6 gives
    // 50. The lower limit keeps a level view from dividing by zero.
    _currentDistance = _targetDistance = position.y / std::max(std::abs(_forward.y), 0.001f);
    _zoomMin = _currentDistance - _zoomInAmount;
    _zoomMax = _currentDistance + _zoomOutAmount;
    _panTarget = MathUtils::OnGround(position + _forward * _currentDistance);
    if (_firstSpeakerZ && _oculorCamera) {
        // The view's height at that distance, divided by the slope to lay it on the ground;
        // _forward.y must be negative. With a distance of 50, a field of view of 40 degrees and a
        // slope of -0.6 that is about 61, so the view starts at most 8.8 above the speaker's z.
        const float shown = 2 * _currentDistance * std::tan(glm::radians(_oculorCamera->Lens().FieldOfView / 2)) / -_forward.y;
        _panTarget.y = std::min(_panTarget.y, *_firstSpeakerZ + LowestSpeaker * shown);
    }
    _currentPosition = _panTarget;
    _softBoundsMin = _boundsMin;
    _softBoundsMax = _boundsMax;

    cameraController.OnDefaultCameraPositionChanged().Subscribe(*this, [this](const Vector3& moved) { AdoptPosition(moved); });
    drags.Subscribe(*this, [this](const auto& drag) { HandleDrag(drag); });
    presses.Subscribe(*this, [this](const auto& press) {
        if (press.Phase == PressPhase::Down) HoldStill();  // a finger laid on the gliding town stops it
    });
    pinches.Subscribe(*this, [this](const auto& pinch) { HandlePinch(pinch); });
}

bool CameraPanBehaviour::IsLive() const { return _oculorCamera && _oculorCamera->IsLive(); }

void CameraPanBehaviour::LateUpdate() {
    if (!IsLive()) return HoldStill();
    const float seconds = _clocks->Delta();
    // Clamping comes before fitting, so the bounds only shrink here: with a limit of 34 and a view
    // that was put at 50, a drag to 45 makes 45 the new limit.
    _panTarget = WithinSoftBounds(_panTarget);
    FitSoftBounds();

    if (!_isDragging && Length(_flingVelocity) > SlowestFling) {
        _panTarget += _flingVelocity * seconds;
        // A power of the frame's time, so the speed that is left doesn't depend on the frame rate:
        // at 0.05 per second, half a second leaves about 22 percent.
        _flingVelocity *= std::pow(_flingRetentionPerSecond, seconds);
    }
    _currentPosition = Mix(_currentPosition, _panTarget, ApproachPart(_panLerpSpeed, seconds));
    _currentDistance = Mix(_currentDistance, _targetDistance, ApproachPart(_zoomLerpSpeed, seconds));

    GetTransform().SetRotation(_fixedRotation);
    GetTransform().SetPosition(Vector3(_currentPosition.x, 0, _currentPosition.y) - _forward * _currentDistance);
}

Vector2 CameraPanBehaviour::WithinSoftBounds(Vector2 point) const { return glm::clamp(point, _softBoundsMin, _softBoundsMax); }

void CameraPanBehaviour::FitSoftBounds() {
    _softBoundsMin = glm::min(_boundsMin, _panTarget);
    _softBoundsMax = glm::max(_boundsMax, _panTarget);
}

void CameraPanBehaviour::HandleDrag(const InputDragEvent& drag) {
    switch (drag.Phase) {
        case DragPhase::Begin:
            return BeginDrag();
        case DragPhase::Move:
            return MoveDrag(drag.ScreenDelta);
        case DragPhase::End:
            return EndDrag();
        case DragPhase::Cancel:
            return CancelDrag();
    }
}

void CameraPanBehaviour::BeginDrag() {
    _dragStartTime = _clocks->Real();
    _isDragging = true;
    _didPanDuringDrag = false;
    _flingVelocity = _worldEmaVelocity = Vector2(0);
}

void CameraPanBehaviour::MoveDrag(Vector2 screenDelta) {
    const Camera* camera = _cameraController->RenderCamera();
    if (!_isDragging || !IsLive() || !camera) return;

    const Vector2 step = -ScreenDeltaToWorld(*camera, screenDelta);
    // Both sides are clamped so that pushing against an edge doesn't count as a pan: with the view
    // at a limit of 34, a step of 2 outwards leaves both at 34.
    if (WithinSoftBounds(_panTarget + step) != WithinSoftBounds(_panTarget)) _didPanDuringDrag = true;
    _panTarget += step;
    if (const float seconds = _clocks->Delta(); seconds > 0)
        _worldEmaVelocity = Mix(_worldEmaVelocity, step / seconds, DragVelocityWeight);
}

void CameraPanBehaviour::EndDrag() {
    _flingVelocity = _worldEmaVelocity * _flingStrength;
    if (Length(_flingVelocity) > _maxFlingSpeed) _flingVelocity = Normalized(_flingVelocity) * _maxFlingSpeed;
    if (!std::exchange(_isDragging, false)) return;
    const int milliseconds = ToWhole((_clocks->Real() - _dragStartTime) * 1000);
    _trackingCoordinator->TrackWorldDrag(_cameraController->CurrentState(), _didPanDuringDrag, milliseconds);
}

void CameraPanBehaviour::CancelDrag() {
    _isDragging = false;
    HoldStill();
}

void CameraPanBehaviour::HoldStill() {
    _flingVelocity = _worldEmaVelocity = Vector2(0);
    // Drops the rest of the glide too, as the view would otherwise still move on to its target.
    _panTarget = _currentPosition;
}

void CameraPanBehaviour::HandlePinch(const InputPinchEvent& pinch) {
    if (!IsLive()) return;
    if (pinch.Phase == PinchPhase::Begin) _flingVelocity = Vector2(0);
    // A positive delta brings the view closer: 100 pixels at 0.02 take 2 off the distance.
    if (pinch.Phase == PinchPhase::Update)
        _targetDistance = glm::clamp(_targetDistance - _pinchSensitivity * pinch.DistanceDelta, _zoomMin, _zoomMax);
}

void CameraPanBehaviour::AdoptPosition(const Vector3& position) {
    _panTarget = _currentPosition = MathUtils::OnGround(position + _forward * _currentDistance);
    _flingVelocity = Vector2(0);
    // Without this, the next LateUpdate would pull a view that was put outside the bounds back in.
    FitSoftBounds();
}
