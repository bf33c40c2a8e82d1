/*
 * Samples the playing clips once a millisecond and squeezes the samples into timed steps.
 * MixHaptics goes first; its result goes to ToWaveform where the device can set strength, or to
 * ToPattern where it can only be on or off. ToPattern needs the exact 0 or 1 that Switched gives.
 */
#include "Tremorlux/HapticWaveform.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

namespace {

constexpr float SamplesPerSecond = 1000;

// With a threshold of 0.5 a strength of 0.35 is on and 0.25 is off, as the limit lies 0.2 lower.
// Inverted, strengths up to the threshold are on.
float Switched(float strength, const HapticInfo& clip) {
    const bool on = clip.InvertThreshold
                        ? strength <= clip.NoAmplitudeAndroidThreshold + 0.0001f
                        : static_cast<double>(clip.NoAmplitudeAndroidThreshold) - 0.2 <= static_cast<double>(strength);
    return on ? 1.0f : 0.0f;
}

}  // namespace

std::vector<float> MixHaptics(std::span<const HapticInfo> clips, float now, bool hasStrengthControl) {
    float remaining = 0;
    for (const auto& clip : clips) remaining = std::max(remaining, clip.EndTime() - now);
    const int count = static_cast<int>(std::ceil(remaining * SamplesPerSecond));
    std::vector<float> samples(static_cast<std::size_t>(count));

    for (const auto& clip : clips) {
        const float elapsed = std::max(0.0f, now - clip.AddedTime);
        for (std::size_t k = 1; k < clip.T.size(); ++k) {
            const float start = clip.T[k - 1], end = clip.T[k];
            if (end <= elapsed) continue;
            // With 0.02 s elapsed, a stretch from 0 to 0.05 s fills samples 0 to 29, and the first
            // takes the strength two fifths along.
            const int first = static_cast<int>(std::nearbyint((std::max(start, elapsed) - elapsed) * SamplesPerSecond));
            const int last = std::min(count, static_cast<int>(std::nearbyint((end - elapsed) * SamplesPerSecond)));
            for (int at = first; at < last; ++at) {
                const float place =
                    start == end
                        ? 0
                        : std::clamp((elapsed + static_cast<float>(at) / SamplesPerSecond - start) / (end - start), 0.0f, 1.0f);
                const float strength = clip.Intens[k - 1] + place * (clip.Intens[k] - clip.Intens[k - 1]);
                samples[at] = std::max(samples[at], hasStrengthControl ? strength : Switched(strength, clip));
            }
        }
    }
    return samples;
}

HapticWaveform ToWaveform(std::span<const float> samples) {
    // Opens with an off step of no length. Samples 1, 1, 0.4 become timings 0, 2, 1 and amplitudes
    // 0, 255, 102.
    HapticWaveform wave{{0}, {0}};
    bool isFirst = true;
    for (const float sample : samples) {
        const int amplitude = static_cast<int>(std::nearbyint(std::clamp(sample, 0.0f, 1.0f) * 255));
        // Nobody feels a difference of two steps, and a short waveform starts sooner.
        if (!isFirst && std::abs(amplitude - wave.Amplitudes.back()) <= 2) {
            // The comparison is with the amplitude that opened the step, so a slow ramp still
            // makes new steps.
            ++wave.Timings.back();
            continue;
        }
        wave.Timings.push_back(1);
        wave.Amplitudes.push_back(amplitude);
        isFirst = false;
    }
    return wave;
}

std::vector<std::int64_t> ToPattern(std::span<const float> samples) {
    std::vector<std::int64_t> timings;
    bool isOn = false;
    std::int64_t duration = 0;
    for (const float sample : samples) {
        if ((sample == 1.0f) != isOn) {
            // Each change closes the run before it: 0, 0, 1, 1, 1 gives 2, 3, and a start with 1
            // gives a first timing of 0.
            timings.push_back(duration);
            duration = 0;
            isOn = !isOn;
        }
        ++duration;
    }
    if (duration > 0) timings.push_back(duration);
    if (timings.size() < 2) timings.clear();
    return timings;
}
