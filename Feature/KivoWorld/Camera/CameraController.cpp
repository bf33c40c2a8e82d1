/*
 * Decides which virtual camera has the view by setting priorities, and tells users of the view
 * when they lose it. FocusOnObject, EnterWorldLevelUp and SetActiveCamera go through Take, which
 * lowers the last focus camera, raises the new one and returns a ViewUse made from _use. That
 * source is cancelled when a different camera takes over, on a reset, or when a default camera is
 * set. A default camera has to be set before a camera is taken, because priorities are counted
 * from its own.
 */
#include "Camera/CameraController.h"

#include "Camera/CameraSplitBlend.h"
#include "Camera/MathUtils.h"
#include "Cameras/CameraMixer.h"
#include "Common/Errors.h"
#include "Display/Camera.h"
#include "Foundation/KivoWorldLog.h"
#include "Records/EnumNames.h"
#include "Scene/SceneObject.h"

#include <fmt/format.h>

namespace {

constexpr int PriorityOffset = 1;

std::optional<Vector3> SubjectOf(const VirtualCamera& camera) {
    // Without a target to look at, the subject is the point where the camera's line of sight meets
    // the ground, if it does.
    if (const auto target = camera.LookAt().Lock()) return target->GetTransform().Position();
    return MathUtils::TryProjectToGround(camera.GetTransform().Position(), camera.GetTransform().Rotation());
}

}  // namespace

Camera* CameraController::RenderCamera() const { return _renderCamera.Lock().get(); }

bool CameraController::IsTransitioning() const {
    return (_mixer && _mixer->IsOnTheWay()) || (_splitBlend && _splitBlend->IsBlending());
}

float CameraController::TransitionSecondsRemaining() const {
    // A missing mixer or split blend counts as zero, and the longer of the two decides.
    return std::max(_splitBlend ? _splitBlend->SecondsRemaining() : 0,
                    _mixer ? _mixer->BlendDuration() - _mixer->TimeInBlend() : 0);
}

void CameraController::SetDefaultCamera(VirtualCamera& camera) {
    KivoWorldLog.Debug("Default camera set to '" + camera.Name() + "'");
    // Set before LowerFocusCamera, which then places the old focus camera below the new default
    // and not the former one.
    _defaultCamera = camera;
    // A pooled body outlives its scene. Left raised, its camera would take the view for good when it is spawned again.
    LowerFocusCamera();
    _currentState = CameraState::Default;
    if (_splitBlend) _splitBlend->SetDefaultCamera(camera);
    // A fresh source is in place before the old one is cancelled, so whoever reacts to the loss
    // finds the default state and may take the view again.
    std::exchange(_use, CancelSource()).Cancel();
}

void CameraController::SetRenderCamera(const Ref<Camera>& camera) {
    _renderCamera = camera;
    _mixer = camera ? camera->Object().Find<CameraMixer>() : nullptr;
    _splitBlend = camera ? camera->Object().Find<CameraSplitBlend>() : nullptr;
    // Covers a default camera that was set before the render camera. SetDefaultCamera covers the
    // other order.
    if (_splitBlend && _defaultCamera) _splitBlend->SetDefaultCamera(_defaultCamera);
}

ViewUse CameraController::FocusOnObject(VirtualCamera& objectCamera) {
    KivoWorldLog.Debug("Camera state FocusedOnObject: '" + objectCamera.Name() + "'");
    // Only a focus from the overview moves the default camera, so that the way back ends above the
    // subject. From one close-up to the next it stays where it is.
    if (_currentState == CameraState::Default) CentreDefaultCameraOnSubjectOf(objectCamera);
    return Take(objectCamera, CameraState::FocusedOnObject);
}

ViewUse CameraController::EnterWorldLevelUp(VirtualCamera& levelUpCamera) {
    return Take(levelUpCamera, CameraState::InWorldLevelUp);
}

ViewUse CameraController::Take(VirtualCamera& camera, CameraState state) {
    // Comes first because it throws without a default camera, and nothing has changed at that
    // point.
    const int priority = DefaultCamera().Priority() + PriorityOffset;
    KivoWorldLog.Debug(fmt::format("Active camera: '{}' (replacing '{}')", camera.Name(),
                                   _activeFocusCamera ? _activeFocusCamera->Name() : "none"));
    // Compared now, since LowerFocusCamera clears _activeFocusCamera.
    const bool isSameCamera = _activeFocusCamera == camera;
    LowerFocusCamera();
    camera.SetPriority(priority);
    _activeFocusCamera = camera;
    _currentState = state;
    // The holder of a camera that is taken again keeps its use, even if the state changes, and
    // nobody is told of a loss.
    if (isSameCamera) return ViewUse(_use);

    // Those who lose the view may take it back at once.
    CancelSource ended = std::exchange(_use, CancelSource()), taken = std::exchange(_untilTaken, CancelSource());
    // Made before the cancels: a callback may call Take again and replace _use, but this result
    // must belong to the camera taken here.
    const ViewUse made(_use);
    ended.Cancel();
    taken.Cancel();
    return made;
}

void CameraController::ResetToDefault() {
    if (const auto focus = _activeFocusCamera.Lock()) {
        LowerFocusCamera();
        KivoWorldLog.Debug("Reset to default camera from '" + focus->Name() + "'");
    } else {
        KivoWorldLog.Debug(fmt::format("Reset to default camera: no active focus (state {})", EnumName(_currentState)));
    }
    _currentState = CameraState::Default;
    // Happens without a focus camera too.
    std::exchange(_use, CancelSource()).Cancel();
}

void CameraController::UpdateDefaultCameraPosition(const Vector3& position) {
    DefaultCamera().GetTransform().SetPosition(position);
    _onDefaultCameraPositionChanged.Raise(position);
}

VirtualCamera& CameraController::DefaultCamera() const {
    if (!_defaultCamera) throw InvalidOperation("Default camera has not been set");
    return *_defaultCamera.Lock();
}

void CameraController::LowerFocusCamera() {
    // With a default at 10, a focus camera stands at 11 and drops to 9 here.
    if (_activeFocusCamera) _activeFocusCamera->SetPriority(DefaultCamera().Priority() - PriorityOffset);
    _activeFocusCamera = {};
}

void CameraController::CentreDefaultCameraOnSubjectOf(const VirtualCamera& camera) {
    const auto subject = SubjectOf(camera);
    if (!subject || !_defaultCamera) return;
    const Transform& overview = _defaultCamera->GetTransform();
    // Keeps the overview's rotation and height and only shifts it until the subject is in the
    // middle. Without such a position it stays put.
    if (const auto position = MathUtils::TryCentreOn(*subject, overview.Rotation(), overview.Position().y))
        UpdateDefaultCameraPosition(*position);
}
