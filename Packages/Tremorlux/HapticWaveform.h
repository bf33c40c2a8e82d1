// Mixes haptic clips into what a vibrator understands.
#pragma once
#include "Tremorlux/HapticInfo.h"

#include <cstdint>
#include <span>
#include <vector>

// The clips' strength, one sample a millisecond from now on; where several play, the strongest counts.
std::vector<float> MixHaptics(std::span<const HapticInfo> clips, float now, bool hasStrengthControl);

struct HapticWaveform {
    std::vector<std::int64_t> Timings;  // milliseconds
    std::vector<std::int32_t> Amplitudes;
};
HapticWaveform ToWaveform(std::span<const float> samples);

// Off, on, off, … in milliseconds; empty when nothing is on.
std::vector<std::int64_t> ToPattern(std::span<const float> samples);
