#pragma once
#include "Input/Input.h"

// Recognises four fingers that move up together, which nobody does by chance.
class DebugSwipe {
public:
    // Asked in each frame; true in the one in which the swipe is complete.
    bool IsCompletedBy(const std::vector<Touch>& touches, float screenHeight);
    void Reset() { _isTracking = _hasTriggered = false; }

private:
    static constexpr std::size_t FingerCount = 4;
    static constexpr float MinimumSwipeHeightRatio = 0.1f;
    struct Finger {
        int Id;
        Vector2 Start;
    };

    std::array<Finger, FingerCount> _fingers{};
    bool _isTracking = false;
    bool _hasTriggered = false;  // until the fingers are lifted
};
