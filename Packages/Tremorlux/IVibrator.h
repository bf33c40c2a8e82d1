// The device's vibrator. Calls come from the main thread and from the haptics player's own, one at a time.
#pragma once
#include <cstdint>
#include <vector>

class IVibrator {
public:
    virtual ~IVibrator() = default;

    virtual int ApiLevel() const = 0;
    virtual bool HasAmplitudeControl() const = 0;
    virtual void Cancel() = 0;
    // Each timing (milliseconds) has its amplitude, 0 to 255.
    virtual void VibrateWaveform(const std::vector<std::int64_t>& timings, const std::vector<std::int32_t>& amplitudes) = 0;
    // Timings alternate between off and on, beginning with off.
    virtual void VibratePattern(const std::vector<std::int64_t>& timings) = 0;
    virtual void VibratePredefined(int effect) = 0;
};
