#pragma once
#include "Maths/Vector.h"
#include "Messaging/Event.h"

#include <optional>
#include <vector>

class CameraMixer;
class Clocks;
class VirtualCamera;

struct CameraBlendCreated {
    CameraMixer& Mixer;
    VirtualCamera &From, &To;
    float Duration;
};

struct CameraActivated {
    CameraMixer& Mixer;
    VirtualCamera& Incoming;
    bool IsCut;  // a change without a blend; a blend of length 0 is not a cut
};

// The active virtual cameras and mixers of all scenes, and what shakes them.
class VirtualCameras final : public Living {
public:
    explicit VirtualCameras(const Clocks& clocks) : _clocks(clocks) {}

    // Raised by a mixer in this order, while the render camera still has the pose of the frame before.
    Event<CameraBlendCreated> BlendCreated;
    Event<CameraActivated> Activated;

    // The camera of highest priority; among equals the one that was last enabled or given that priority.
    VirtualCamera* Top() const;
    bool IsLive(const VirtualCamera& camera) const;

    // Kicks the view that far, from where it swings back and comes to rest.
    void AddImpulse(const Vector3& kick, float seconds);
    // How far the impulses displace the view in this frame.
    Vector3 Shake() const;

private:
    friend class CameraMixer;
    friend class VirtualCamera;
    struct Impulse {
        Vector3 Kick;
        double Start, Seconds;
    };

    void Add(VirtualCamera& camera) { _cameras.push_back(&camera); }
    void Remove(VirtualCamera& camera) { std::erase(_cameras, &camera); }
    void Prefer(VirtualCamera& camera);
    void Add(CameraMixer& mixer) { _mixers.push_back(&mixer); }
    void Remove(CameraMixer& mixer) { std::erase(_mixers, &mixer); }
    // Once a frame, however many mixers ask.
    void FollowTargets();

    const Clocks& _clocks;
    std::vector<VirtualCamera*> _cameras;
    std::vector<CameraMixer*> _mixers;
    std::vector<Impulse> _impulses;
    std::optional<std::uint32_t> _followedFrame;
};
