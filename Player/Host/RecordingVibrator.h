#pragma once
#include "EngioModule.h"

#include <string>

// A desktop can't vibrate, so it draws in the log what a phone would do: "▂▅█▇▅▃▁ 175 ms".
class RecordingVibrator final : public IEngioVibrator {
public:
    // One bar for each 25 ms.
    static std::string Draw(const std::vector<std::int64_t>& timings, const std::vector<std::int32_t>& amplitudes);

    void Vibrate(const std::vector<std::int64_t>& timings, const std::vector<std::int32_t>& amplitudes) override;
    void PlayEffect(int effect) override;
    void Stop() override {}
};
