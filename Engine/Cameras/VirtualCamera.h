#pragma once
#include "Cameras/CameraPose.h"
#include "Records/Members.h"
#include "Scene/Component.h"

#include <optional>

// A view that the render camera can take. It draws nothing itself: the CameraMixer shows the active one of highest priority.
class VirtualCamera final : public Component {
public:
    const std::string& Name() const;  // its object's

    int Priority() const { return _priority.value_or(0); }
    void SetPriority(int priority);

    // As it is on this screen: see _widestAspect.
    CameraLens Lens() const;
    void SetLens(const CameraLens& lens) { _lens = lens; }

    // With a target the camera looks at it, however its own object is turned.
    const Ref<SceneObject>& LookAt() const { return _lookAt; }
    // With damping its aim trails a moving target by about that many seconds.
    void SetLookAt(Ref<SceneObject> target, float damping = 0);
    // The aim is on the target at once.
    void DropDamping() { _aim.reset(); }

    // What it sees now, without any blend or shake.
    CameraPose Pose() const;
    // A mixer shows it, or is blending from it or to it.
    bool IsLive() const;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class VirtualCameras;
    void FollowTarget(float seconds);

    std::optional<int> _priority;
    CameraLens _lens;
    // On a screen that is wider than this for its height, the field of view narrows, so that it shows no more of the world.
    std::optional<float> _widestAspect;
    Ref<SceneObject> _lookAt;
    float _damping = 0;
    std::optional<Vector3> _aim;  // while it trails the target

public:
    using Serialised = Members<VirtualCamera, &VirtualCamera::_priority, &VirtualCamera::_lens, &VirtualCamera::_widestAspect,
                               &VirtualCamera::_lookAt, &VirtualCamera::_damping>;
};
