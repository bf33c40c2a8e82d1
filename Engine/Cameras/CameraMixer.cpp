/*
 * Each late update lets the virtual cameras follow their targets, takes the top one, and shows its
 * pose or a mix on the way to it. Activate runs when the top one changes, and sets up a blend or a
 * cut. Advance then moves the blend on, and Show writes the result to the transform and the
 * camera.
 */
#include "Cameras/CameraMixer.h"

#include "Cameras/VirtualCameras.h"
#include "Display/Camera.h"
#include "Runtime/Engine.h"

VirtualCameras& CameraMixer::Cameras() const { return GetEngine().Get<VirtualCameras>(); }

void CameraMixer::OnEnabled() { Cameras().Add(*this); }

void CameraMixer::OnDisabled() {
    Cameras().Remove(*this);
    _live = {};
    _blend.reset();
}

bool CameraMixer::IsLive(const VirtualCamera& camera) const {
    return camera.IsActive() && (_live.Lock().get() == &camera || (_blend && _blend->From.Lock().get() == &camera));
}

bool CameraMixer::IsOnTheWay() const { return IsActive() && (_blend || Cameras().Top() != _live.Lock().get()); }

const CameraMixer::CustomBlend* CameraMixer::FindCustomBlend(std::string_view from, std::string_view to) const {
    using Names = std::pair<std::string_view, std::string_view>;
    // Each pair of names is sought in the whole list before the next, so a closer match wins
    // wherever it stands. Among equal entries the first wins.
    for (const auto& names : {Names{from, to}, Names{"", to}, Names{from, ""}, Names{"", ""}})
        for (const CustomBlend& blend : _customBlends)
            if (Names{blend.From, blend.To} == names) return &blend;
    return nullptr;
}

void CameraMixer::LateUpdate() {
    VirtualCameras& cameras = Cameras();
    cameras.FollowTargets();
    VirtualCamera* top = cameras.Top();
    if (!top) {
        _live = {};
        _blend.reset();
        return;
    }
    if (top != _live.Lock().get()) Activate(*top);

    _pose = Advance(top->Pose(), GetEngine().Get<Clocks>().Delta());
    // The shake is added only to what is shown. Kept in the pose, it would be frozen into the
    // start of the next blend.
    Show({_pose.Position + cameras.Shake(), _pose.Rotation, _pose.Lens});
}

void CameraMixer::Activate(VirtualCamera& incoming) {
    // Empty at the first camera, after the mixer was disabled, or when the old camera is gone.
    // Then there is a cut.
    const auto outgoing = std::exchange(_live, incoming).Lock();
    if (outgoing) {
        const CustomBlend* custom = FindCustomBlend(outgoing->Name(), incoming.Name());
        // The right side still sees the old blend, so one that is interrupted leaves its mixed
        // pose as a fixed start.
        _blend = Blend{.From = *outgoing,
                       .Start = _pose,
                       .FollowsFrom = !_blend,
                       .Duration = custom ? custom->Seconds : _blendSeconds,
                       .Time = 0,
                       .Easing = custom ? custom->Easing : _blendEasing};
        Cameras().BlendCreated.Raise({*this, *outgoing, incoming, _blend->Duration});
    } else {
        _blend.reset();
    }
    Cameras().Activated.Raise({*this, incoming, !outgoing});
}

CameraPose CameraMixer::Advance(const CameraPose& target, float seconds) {
    if (!_blend) return target;
    _blend->Time += seconds;
    // A duration of 0 ends here in its first frame, before the division below.
    if (_blend->Time >= _blend->Duration) {
        _blend.reset();
        return target;
    }
    // If the outgoing camera is destroyed or inactive, the blend goes on from its last known pose.
    if (const auto from = _blend->From.Lock(); from && from->IsActive() && _blend->FollowsFrom) _blend->Start = from->Pose();
    return Mix(_blend->Start, target, Eased(_blend->Easing, _blend->Time / _blend->Duration));
}

void CameraMixer::Show(const CameraPose& pose) {
    GetTransform().SetPosition(pose.Position);
    GetTransform().SetRotation(pose.Rotation);
    if (auto* camera = Object().Find<Camera>()) {
        camera->SetPerspective(pose.Lens.FieldOfView);
        camera->SetDepthRange(pose.Lens.Near, pose.Lens.Far);
    }
}
