/*
 * Computes a virtual camera's pose on demand from its object's transform, its lens and an optional
 * target. Enabling it enters it in VirtualCameras, whose FollowTargets then moves the damped aim
 * through FollowTarget; Pose reads that aim and changes nothing.
 */
#include "Cameras/VirtualCamera.h"

#include "Cameras/VirtualCameras.h"
#include "Display/Display.h"
#include "Maths/Smoothing.h"
#include "Runtime/Engine.h"

const std::string& VirtualCamera::Name() const { return Object().Name; }

void VirtualCamera::SetPriority(int priority) {
    // Compared before the assignment: setting the same priority again doesn't move the camera
    // ahead of its equals.
    const bool hasChanged = priority != Priority();
    _priority = priority;
    if (hasChanged) GetEngine().Get<VirtualCameras>().Prefer(*this);
}

CameraLens VirtualCamera::Lens() const {
    if (!_widestAspect) return _lens;
    const Vector2 screen = GetEngine().Get<Display>().Size();
    if (screen.x <= screen.y * *_widestAspect) return _lens;
    // Height shrinks and width grows by the same factor, so their product stays. With a widest
    // aspect of 2 on a 4000 by 1000 screen the height is multiplied by 0.71 and the width by 1.41.
    const float halfHeight = std::tan(glm::radians(_lens.FieldOfView / 2)) * std::sqrt(*_widestAspect * screen.y / screen.x);
    return {2 * glm::degrees(std::atan(halfHeight)), _lens.Near, _lens.Far};
}

void VirtualCamera::SetLookAt(Ref<SceneObject> target, float damping) {
    _lookAt = std::move(target);
    _damping = damping;
    DropDamping();
}

CameraPose VirtualCamera::Pose() const {
    CameraPose pose{GetTransform().Position(), GetTransform().Rotation(), Lens()};
    if (const auto target = _lookAt.Lock()) {
        const Vector3 direction = Normalized(_aim.value_or(target->GetTransform().Position()) - pose.Position);
        // A zero direction gives no rotation, so the object's own stays.
        if (direction != Vector3(0)) pose.Rotation = LookRotation(direction);
    }
    return pose;
}

bool VirtualCamera::IsLive() const { return GetEngine().Get<VirtualCameras>().IsLive(*this); }

void VirtualCamera::FollowTarget(float seconds) {
    if (_damping <= 0) return;
    const auto target = _lookAt.Lock();
    if (!target) return DropDamping();
    const Vector3 position = target->GetTransform().Position();
    // Without an aim it starts on the target, so the first step doesn't swing.
    _aim = Mix(_aim.value_or(position), position, ApproachPart(1 / _damping, seconds));
}

void VirtualCamera::OnEnabled() {
    DropDamping();
    GetEngine().Get<VirtualCameras>().Add(*this);
}

void VirtualCamera::OnDisabled() { GetEngine().Get<VirtualCameras>().Remove(*this); }
