/*
 * Measures how far four fingers have moved since the first frame in which exactly four were down.
 * Completion or a swapped finger locks it, and any other number of touches starts it over.
 */
#include "Application/DebugSwipe.h"

#include <algorithm>
#include <cmath>

bool DebugSwipe::IsCompletedBy(const std::vector<Touch>& touches, float screenHeight) {
    if (touches.size() != FingerCount) {
        Reset();
        return false;
    }
    if (_hasTriggered) return false;
    if (!std::exchange(_isTracking, true)) {
        for (std::size_t i = 0; i < FingerCount; ++i) _fingers[i] = {touches[i].FingerId, touches[i].Position};
        return false;
    }
    for (const Finger& finger : _fingers) {
        const auto now = std::ranges::find(touches, finger.Id, &Touch::FingerId);
        if (now == touches.end()) {
            _hasTriggered = true;  // another finger has taken its place
            return false;
        }
        const Vector2 moved = now->Position - finger.Start;
        // On a screen 800 high, each finger must be at least 80 above its start. One that moved 80
        // up and 90 sideways doesn't count yet, but may still get there.
        if (moved.y < MinimumSwipeHeightRatio * screenHeight || moved.y < std::abs(moved.x)) return false;
    }
    return _hasTriggered = true;
}
