/*
 * Runs the zoom that precedes a world level reward, as one stage of the reward presentation. The
 * stage waits for a calm view, StartZoom copies that view to a camera of its own and takes over,
 * and LateUpdate then shortens the distance to a fixed point on the ground. _view tells whether
 * the camera still has the picture, and Release gives it back. Construct has to run before
 * OnStarted, which registers with the director.
 */
#include "Camera/WorldLevelUnlockCameraBehaviour.h"

#include "Camera/ICameraController.h"
#include "Camera/MathUtils.h"
#include "Cameras/VirtualCamera.h"
#include "Display/Camera.h"
#include "Foundation/KivoWorldLog.h"
#include "Maths/Smoothing.h"
#include "Records/EnumNames.h"
#include "Scene/Transform.h"

#include <fmt/format.h>

void WorldLevelUnlockCameraBehaviour::Construct(ICameraController& cameraController, IRewardPresentationDirector& rewardDirector,
                                                const Clocks& clocks) {
    _cameraController = &cameraController;
    _rewardDirector = &rewardDirector;
    _clocks = &clocks;
}

// Registering and unregistering both build their handler here, so that the two calls name the same
// method on the same object.
RewardStageHandler WorldLevelUnlockCameraBehaviour::StageHandler() {
    return RewardStageHandler::Of<&WorldLevelUnlockCameraBehaviour::BeginAnticipationZoomAsync>(*this);
}

RewardRelease WorldLevelUnlockCameraBehaviour::ReleaseCallback() {
    return RewardRelease::Of<&WorldLevelUnlockCameraBehaviour::Release>(*this);
}

void WorldLevelUnlockCameraBehaviour::OnStarted() {
    _rewardDirector->RegisterStage(RewardStage::AnticipationZoom, StageHandler());
    _rewardDirector->RegisterRelease(ReleaseCallback());
}

void WorldLevelUnlockCameraBehaviour::OnDestroyed() {
    // Without Construct there is no director to call, and nothing was registered with it.
    if (!IsConstructed()) return;
    _rewardDirector->UnregisterStage(RewardStage::AnticipationZoom, StageHandler());
    _rewardDirector->UnregisterRelease(ReleaseCallback());
}

Task<> WorldLevelUnlockCameraBehaviour::BeginAnticipationZoomAsync(RewardContext, CancelToken token) {
    constexpr double pauseSeconds = 0.5;
    // StartZoom copies the pose of the moment, so a transition has to finish first or the zoom
    // would start from a view in mid-move.
    co_await WaitUntil([this] { return !_cameraController->IsTransitioning(); }, token);
    co_await Delay(pauseSeconds, token);
    StartZoom();
}

void WorldLevelUnlockCameraBehaviour::StartZoom() {
    // A close-up of an object keeps the view. The stage still ends normally, just without a zoom.
    if (const CameraState state = _cameraController->CurrentState(); state == CameraState::FocusedOnObject)
        return KivoWorldLog.Debug(fmt::format("Ignoring world level unlock camera: camera state is {}", EnumName(state)));
    const Camera* renderCamera = _cameraController->RenderCamera();
    if (!renderCamera) return;

    const Transform& view = renderCamera->GetTransform();
    const auto aimed = MathUtils::TryProjectToGround(view.Position(), view.Rotation());
    if (!aimed) return KivoWorldLog.Warning("Skipping world level unlock zoom: camera ray missed the ground plane");

    _zooming = true;
    // The point and direction stay fixed for the whole zoom. Since the point lies on the line of
    // sight, stepping back from it by the first distance gives the present position, and the zoom
    // starts without a jump.
    _focusPoint = *aimed;
    _forward = view.Forward();
    _currentDistance = Distance(view.Position(), *aimed);
    // From 30 away, a zoom distance of 10 leads to 20.
    _toDistance = _currentDistance - _levelUpAnticipationZoomDistance;
    _worldLevelUnlockCamera->GetTransform().SetPosition(view.Position());
    _worldLevelUnlockCamera->GetTransform().SetRotation(view.Rotation());
    _view = _cameraController->EnterWorldLevelUp(*_worldLevelUnlockCamera.Lock());
}

void WorldLevelUnlockCameraBehaviour::LateUpdate() {
    if (!_zooming) return;
    // Tested before the camera is moved, so that an interrupted zoom stops and doesn't resume
    // later.
    if (!_view.Lasts()) {
        _zooming = false;
        return KivoWorldLog.Debug("World level unlock camera interrupted; another transition owns the camera");
    }
    // The zoom holds still until its camera is live, so none of it is spent unseen.
    if (!_worldLevelUnlockCamera->IsLive()) return;

    _currentDistance = Mix(_currentDistance, _toDistance, ApproachPart(_zoomLerpSpeed, _clocks->Delta()));
    // Each frame covers a part of what is left, so the steps shrink and the end would only be
    // crept up on. With a margin of 0.05, a distance of 20.04 snaps to 20 and the zoom ends.
    if (std::abs(_currentDistance - _toDistance) < _errorMargin) {
        _currentDistance = _toDistance;
        _zooming = false;
    }
    _worldLevelUnlockCamera->GetTransform().SetPosition(_focusPoint - _forward * _currentDistance);
}

// If no zoom ever began, this hands back an empty use, which counts as ended.
void WorldLevelUnlockCameraBehaviour::Release() { _cameraController->GiveBack(_view); }
