#pragma once
#include "Display/View.h"

// Without a graphics card a frame takes as long as it has pixels. While the camera moves, a late frame is seen sooner than a
// missing detail: so the world is then drawn as sharply as the measured frames allow. As soon as the camera rests, it has its
// full resolution again.
class MovingSharpness {
public:
    // Called once a frame. Both resolutions are multiples of the screen's; the result is never below 1, unless the full one is.
    float ResolutionFor(const View& seen, float full);
    // How long the last frame took to draw.
    void Measure(double seconds);

private:
    bool IsMoving() const { return _restingFrames < FramesToRest; }

    static constexpr int FramesToRest = 6;
    std::optional<View> _seen;
    int _restingFrames = FramesToRest;
    // The share of the full resolution gets smaller only within a movement, and larger only between two.
    int _step = 0;
    int _measuredFrames = 0;  // with this share
    double _averageSeconds = 0;
};
