#pragma once
#include "Cameras/VirtualCamera.h"
#include "Tweens/Ease.h"

#include <vector>

class VirtualCameras;

// Sits on the render camera, and gives it the view of the virtual camera of highest priority. When that becomes another
// one, it blends. It cuts when there is nothing to blend from: to its first camera, and when the live one was destroyed.
class CameraMixer final : public Component, public ILateUpdate {
public:
    // After the late updates that move virtual cameras, before those that correct or follow the render camera.
    static constexpr int ExecutionOrder = 500;

    // How to blend between two cameras, by their names. An empty name stands for any camera.
    struct CustomBlend {
        std::string From, To;
        float Seconds = 0;
        Ease Easing = Ease::InOutSine;
    };

    // During a blend it is the incoming one, from the first frame on.
    const Ref<VirtualCamera>& LiveCamera() const { return _live; }
    // True for the outgoing camera of a blend too.
    bool IsLive(const VirtualCamera& camera) const;

    bool IsBlending() const { return _blend.has_value(); }
    // Begins earlier than the blend, which waits for the late update: as soon as another camera has the highest priority.
    bool IsOnTheWay() const;
    float BlendDuration() const { return _blend ? _blend->Duration : 0; }
    float TimeInBlend() const { return _blend ? _blend->Time : 0; }

    void AddCustomBlend(CustomBlend blend) { _customBlends.push_back(std::move(blend)); }
    // The entry that names both cameras, else one that names the incoming one, else the outgoing one, else neither.
    const CustomBlend* FindCustomBlend(std::string_view from, std::string_view to) const;

    void LateUpdate() override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    struct Blend {
        Ref<VirtualCamera> From;
        CameraPose Start;
        bool FollowsFrom;  // not after another blend was interrupted: then it starts where that one had got to
        float Duration, Time;
        Ease Easing;
    };

    VirtualCameras& Cameras() const;
    void Activate(VirtualCamera& incoming);
    CameraPose Advance(const CameraPose& target, float seconds);
    void Show(const CameraPose& pose);

    float _blendSeconds = 0.75f;
    Ease _blendEasing = Ease::InOutSine;
    std::vector<CustomBlend> _customBlends;

    Ref<VirtualCamera> _live;
    std::optional<Blend> _blend;
    CameraPose _pose;  // of the last frame, without shake

public:
    using Serialised = Members<CameraMixer, &CameraMixer::_blendSeconds, &CameraMixer::_blendEasing, &CameraMixer::_customBlends>;
};
