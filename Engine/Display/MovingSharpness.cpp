#include "Display/MovingSharpness.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float Shares[] = {1, 0.83f, 0.67f};
constexpr double MostSeconds = 0.8 / 60;  // the rest of the frame is for all that isn't drawing
constexpr int FramesToJudge = 5;
// A camera that comes to rest gets ever slower. What moves by less than this in a frame seems to stand still.
constexpr float UnseenPixels = 0.25f;

// How far the ground in the corner of a view has moved on the screen.
float PixelsBetween(const View& before, const View& now) {
    const Ray corner = before.ScreenToRay({0, 0});
    const float far = corner.Direction.y < 0 && corner.Origin.y > 0 ? corner.Origin.y / -corner.Direction.y : 10;
    return Length(Vector2(now.WorldToScreen(corner.At(far))));
}

}  // namespace

float MovingSharpness::ResolutionFor(const View& seen, float full) {
    const bool moved = _seen && !(PixelsBetween(*_seen, seen) < UnseenPixels);
    _seen = seen;
    if (!moved) {
        _restingFrames = std::min(_restingFrames + 1, FramesToRest);
    } else {
        if (!IsMoving() && _step > 0 && _measuredFrames >= FramesToJudge) {
            const float more = Shares[_step - 1] / Shares[_step];
            if (_averageSeconds * more * more < MostSeconds) --_step;
            _measuredFrames = 0;
        }
        _restingFrames = 0;
    }
    return IsMoving() ? std::max(full * Shares[_step], std::min(full, 1.0f)) : full;
}

void MovingSharpness::Measure(double seconds) {
    if (!IsMoving()) return;
    _averageSeconds += (seconds - _averageSeconds) / std::min(++_measuredFrames, FramesToJudge);
    if (_measuredFrames < FramesToJudge || _averageSeconds <= MostSeconds || _step + 1 == std::ssize(Shares)) return;
    ++_step;
    _measuredFrames = 0;
}
