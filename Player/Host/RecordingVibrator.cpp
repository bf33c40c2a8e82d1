/*
 * Turns vibrations into log lines, with a row of bars for a pattern and a number for an effect.
 */
#include "Host/RecordingVibrator.h"

#include "Logging/LoggerChannel.h"

#include <algorithm>
#include <array>

namespace {

constexpr std::int64_t BarMilliseconds = 25;
constexpr std::array<const char*, 9> Bars{" ", "▁", "▂", "▃", "▄", "▅", "▆", "▇", "█"};
const LoggerChannel Haptics("Haptics");

}  // namespace

// The lists go together by index, so amplitudes must be at least as long as timings.
std::string RecordingVibrator::Draw(const std::vector<std::int64_t>& timings, const std::vector<std::int32_t>& amplitudes) {
    std::string drawn;
    std::int64_t end = 0, bar = 0;
    for (std::size_t i = 0; i < timings.size(); ++i) {
        end += timings[i];
        const int strength = std::clamp(amplitudes[i], 0, 255);
        // The bar's position carries over between steps: 10 and 30 ms draw bars at 0 and 25.
        // Strength is rounded up, so 1 already shows the lowest bar, 255 the full one, and only 0
        // a blank.
        for (; bar < end; bar += BarMilliseconds) drawn += Bars[std::size_t((strength * 8 + 254) / 255)];
    }
    return drawn + " " + std::to_string(end) + " ms";
}

void RecordingVibrator::Vibrate(const std::vector<std::int64_t>& timings, const std::vector<std::int32_t>& amplitudes) {
    Haptics.Log(Draw(timings, amplitudes));
}

void RecordingVibrator::PlayEffect(int effect) { Haptics.Log("effect " + std::to_string(effect)); }
