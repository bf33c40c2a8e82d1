#pragma once
#include "Tremorlux/IVibrator.h"

#include <string>

// A desktop can't vibrate, so it draws in the log what a phone would do: "▂▅█▇▅▃▁ 175 ms".
class RecordingVibrator final : public IVibrator {
public:
    // One bar for each 25 ms.
    static std::string Draw(const std::vector<std::int64_t>& timings, const std::vector<std::int32_t>& amplitudes);

    int ApiLevel() const override { return 33; }
    bool HasAmplitudeControl() const override { return true; }
    void Cancel() override {}
    void VibrateWaveform(const std::vector<std::int64_t>& timings, const std::vector<std::int32_t>& amplitudes) override;
    void VibratePattern(const std::vector<std::int64_t>& timings) override;
    void VibratePredefined(int effect) override;
};
