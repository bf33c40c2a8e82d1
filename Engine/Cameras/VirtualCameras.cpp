/*
 * Chooses the top camera, advances the damped aims and sums the impulses that shake the view. The
 * order of _cameras matters: enabling or Prefer puts a camera last, and Top settles ties by that.
 */
#include "Cameras/VirtualCameras.h"

#include "Cameras/CameraMixer.h"
#include "Loop/Clocks.h"

#include <algorithm>
#include <numbers>
#include <utility>

VirtualCamera* VirtualCameras::Top() const {
    VirtualCamera* top = nullptr;
    for (VirtualCamera* camera : _cameras)
        if (!top || camera->Priority() >= top->Priority()) top = camera;
    return top;
}

bool VirtualCameras::IsLive(const VirtualCamera& camera) const {
    return std::ranges::any_of(_mixers, [&](const CameraMixer* mixer) { return mixer->IsLive(camera); });
}

void VirtualCameras::Prefer(VirtualCamera& camera) {
    if (std::erase(_cameras, &camera)) _cameras.push_back(&camera);
}

void VirtualCameras::FollowTargets() {
    // The frame is noted at the first call, so a second mixer doesn't advance the aims twice.
    if (std::exchange(_followedFrame, _clocks.FrameNumber()) == _clocks.FrameNumber()) return;
    for (VirtualCamera* camera : _cameras) camera->FollowTarget(_clocks.Delta());
}

void VirtualCameras::AddImpulse(const Vector3& kick, float seconds) {
    std::erase_if(_impulses, [&](const Impulse& impulse) { return _clocks.Game() >= impulse.Start + impulse.Seconds; });
    // A length of zero is refused because Shake divides by it.
    if (seconds > 0) _impulses.push_back({kick, _clocks.Game(), seconds});
}

Vector3 VirtualCameras::Shake() const {
    constexpr float swings = 2.5f;
    Vector3 shake(0);
    for (const Impulse& impulse : _impulses) {
        // A finished impulse is clamped to 1 and adds nothing. A tenth of the way through, the
        // shake is 0.9 of the kick; at three tenths it is -0.7.
        const float part = Clamp01(float((_clocks.Game() - impulse.Start) / impulse.Seconds));
        shake += impulse.Kick * std::sin(2 * std::numbers::pi_v<float> * swings * part) * (1 - part);
    }
    return shake;
}
