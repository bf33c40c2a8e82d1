// One playing haptic clip; whoever started it keeps this to stop it.
#pragma once
#include <vector>

struct HapticInfo {
    float AddedTime = 0;  // on the player's clock, in seconds
    float Duration = 0;
    float NoAmplitudeAndroidThreshold = 0.5f;  // what counts as "on" where strength can't be controlled
    bool InvertThreshold = false;
    std::vector<float> T;
    std::vector<float> Intens;
    std::vector<float> Sharp;

    float EndTime() const { return AddedTime + Duration; }
};
