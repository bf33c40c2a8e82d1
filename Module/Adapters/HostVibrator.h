/*
 * Passes the player's calls on to the host's vibrator, which must outlive it. A pattern without
 * strengths is turned into a waveform, so the host needs only one call for both.
 */
#pragma once
#include "EngioModule.h"
#include "Tremorlux/IVibrator.h"

// The host's vibrator as the haptics player sees it.
class HostVibrator final : public IVibrator {
public:
    explicit HostVibrator(IEngioVibrator& vibrator) : _vibrator(vibrator) {}

    int ApiLevel() const override { return _vibrator.ApiLevel(); }
    bool HasAmplitudeControl() const override { return _vibrator.HasAmplitudeControl(); }
    void Cancel() override { _vibrator.Stop(); }
    void VibrateWaveform(const std::vector<std::int64_t>& timings, const std::vector<std::int32_t>& amplitudes) override {
        _vibrator.Vibrate(timings, amplitudes);
    }
    void VibratePattern(const std::vector<std::int64_t>& timings) override {
        std::vector<std::int32_t> amplitudes(timings.size());
        // Timings alternate between pause and vibration, starting with a pause, so the odd places
        // get full strength: {0, 50, 100, 50} becomes {0, 255, 0, 255}. An empty list stays empty.
        for (std::size_t i = 1; i < amplitudes.size(); i += 2) amplitudes[i] = 255;
        _vibrator.Vibrate(timings, amplitudes);
    }
    void VibratePredefined(int effect) override { _vibrator.PlayEffect(effect); }

private:
    IEngioVibrator& _vibrator;
};
