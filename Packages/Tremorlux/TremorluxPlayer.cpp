/*
 * Keeps the clips now playing in one list with one clock, and rebuilds the whole vibration from
 * that list when a clip starts or ends. The clip-playing methods turn their input into a
 * HapticInfo for Add; Tick, called by the player's thread or by hand, moves the clock and hands
 * finished clips to StopHaptic. _lock guards the list and the clock and is released before
 * callbacks and device calls. Vibrate takes _deviceLock first and _lock inside it, and code that
 * needs both must keep that order.
 */
#include "Tremorlux/TremorluxPlayer.h"

#include "Logging/Log.h"
#include "Records/Json.h"
#include "Tremorlux/HapticWaveform.h"

#include <algorithm>
#include <chrono>

namespace {

constexpr float TickSeconds = 0.01f;
constexpr int AmplitudeApiLevel = 26;
constexpr int PredefinedApiLevel = 30;
constexpr int TextureTickId = 21;  // the one effect whose number on the platform differs

float Unit(float value) { return std::clamp(value, 0.0f, 1.0f); }

}  // namespace

TremorluxPlayer::TremorluxPlayer(IVibrator* vibrator, Ticking ticking) : _vibrator(vibrator) {
    // The thread is the last member, so the others are ready when it starts, and it is stopped and
    // joined before they are destroyed.
    if (ticking == Ticking::ByItself) _thread = std::jthread([this](const std::stop_token& stop) { Run(stop); });
}

TremorluxPlayer::~TremorluxPlayer() = default;

// Sleeps while nothing plays.
void TremorluxPlayer::Run(const std::stop_token& stop) {
    const auto interval = std::chrono::milliseconds(10);
    auto next = std::chrono::steady_clock::now();
    while (!stop.stop_requested()) {
        {
            std::unique_lock lock(_lock);
            if (_playing.empty()) {
                if (!_started.wait(lock, stop, [this] { return !_playing.empty(); })) return;
                // The schedule starts afresh after a sleep; otherwise the time slept would be made
                // up in a burst of ticks.
                next = std::chrono::steady_clock::now();
            }
            next += interval;
            // The condition stays false, so a clip's notification doesn't cut the tick short; the
            // deadline or a stop ends the wait.
            _started.wait_until(lock, stop, next, [] { return false; });
            if (stop.stop_requested()) return;
        }
        try {
            Tick();
        } catch (const std::exception& error) { Log::Engine().Exception(error); }
    }
}

void TremorluxPlayer::Tick() {
    std::vector<Haptic> ended;
    {
        const std::scoped_lock lock(_lock);
        if (_playing.empty()) return;
        _time += TickSeconds;
        // Collected here and stopped below, because StopHaptic takes _lock itself and the mutex
        // isn't recursive.
        for (const auto& haptic : _playing)
            if (haptic->EndTime() <= _time) ended.push_back(haptic);
    }
    for (const auto& haptic : ended) StopHaptic(haptic);
}

TremorluxPlayer::Haptic TremorluxPlayer::PlayTremorclip(std::string_view json) {
    if (json.find_first_not_of(" \t\r\n") == std::string_view::npos) return {};
    Tremorclip clip;
    try {
        clip = Tremorclip::FromJson(json);
    } catch (const JsonError& error) {
        Log::Engine().Error(std::string("[PlayTremorclip] Failed to parse Tremorclip JSON: ") + error.what());
        return {};
    }
    return PlayTremorclip(clip);
}

TremorluxPlayer::Haptic TremorluxPlayer::PlayTremorclip(const Tremorclip& clip) {
    const auto& [curve, settings] = clip.data;
    if (curve.empty()) return {};
    HapticInfo info;
    // Without settings the threshold of HapticInfo, 0.5, stays.
    if (settings) info.NoAmplitudeAndroidThreshold = Unit(settings->noAmplitudeControlAndroidThreshold);
    for (const auto& point : curve) {
        info.T.push_back(point.time);
        info.Intens.push_back(Unit(point.intensity));
        info.Sharp.push_back(Unit(settings && settings->sharpnessMode == 1 ? settings->constantSharpnessValue : point.sharpness));
    }
    return Add(std::move(info));
}

TremorluxPlayer::Haptic TremorluxPlayer::PlayFlat(float duration, float intensity, float sharpness) {
    HapticInfo info;
    // Whatever its strength, a flat haptic is felt from end to end.
    info.NoAmplitudeAndroidThreshold = 1;
    info.InvertThreshold = true;
    info.T = {0, std::max(duration, 0.01f)};
    info.Intens = {Unit(intensity), Unit(intensity)};
    info.Sharp = {Unit(sharpness), Unit(sharpness)};
    return Add(std::move(info));
}

TremorluxPlayer::Haptic TremorluxPlayer::Add(HapticInfo info) {
    Haptic added;
    {
        const std::scoped_lock lock(_lock);
        info.AddedTime = _time;
        // The last point's time is the clip's length, so the points must be in order of time and
        // there must be at least one.
        info.Duration = info.T.back();
        added = std::make_shared<const HapticInfo>(std::move(info));
        _playing.push_back(added);
    }
    _started.notify_all();
    if (OnHapticStarted) OnHapticStarted(*added);
    Vibrate();
    return added;
}

void TremorluxPlayer::StopHaptic(const Haptic& haptic) {
    {
        const std::scoped_lock lock(_lock);
        // Clips are told apart by pointer. Whichever caller removes one goes on to report its end;
        // a second stop finds nothing and returns.
        if (std::erase(_playing, haptic) == 0) return;
        if (_playing.empty()) _time = 0;
    }
    if (OnHapticEnded) OnHapticEnded(*haptic);
    Vibrate();
}

void TremorluxPlayer::Vibrate() {
    if (!_vibrator) return;
    const std::scoped_lock device(_deviceLock);
    std::vector<HapticInfo> clips;
    float now = 0;
    {
        const std::scoped_lock lock(_lock);
        for (const auto& haptic : _playing) clips.push_back(*haptic);
        now = _time;
    }
    if (clips.empty()) return _vibrator->Cancel();

    const bool hasStrength = HasAmplitudeControl();
    const auto samples = MixHaptics(clips, now, hasStrength);
    // Clips whose time is up but which haven't been stopped yet give no samples. When two end in
    // the same tick, stopping the first gets here, and stopping the second cancels.
    if (samples.empty()) return;
    _vibrator->Cancel();
    if (hasStrength) {
        const auto wave = ToWaveform(samples);
        _vibrator->VibrateWaveform(wave.Timings, wave.Amplitudes);
    } else if (const auto pattern = ToPattern(samples); !pattern.empty()) {
        _vibrator->VibratePattern(pattern);
    }
}

void TremorluxPlayer::PlayPredefinedHaptic(iOSPredefinedEffect, AndroidPredefinedEffect androidEffect) {
    // The others are numbered as in the enum, from Click as 0 to HeavyClick as 5.
    PlayAndroidPredefined(androidEffect == AndroidPredefinedEffect::TextureTick ? TextureTickId
                                                                                : static_cast<int>(androidEffect));
}

void TremorluxPlayer::PlayAndroidPredefined(int platformEffectId) {
    if (!_vibrator || _vibrator->ApiLevel() < PredefinedApiLevel)
        return Log::Engine().Debug("VibrationEffect not available on this Android version.");
    const std::scoped_lock device(_deviceLock);
    _vibrator->VibratePredefined(platformEffectId);
}

bool TremorluxPlayer::HasAmplitudeControl() const {
    return _vibrator && _vibrator->ApiLevel() >= AmplitudeApiLevel && _vibrator->HasAmplitudeControl();
}

float TremorluxPlayer::PlaybackTime() const {
    const std::scoped_lock lock(_lock);
    return _time;
}

void TremorluxPlayer::SetPlaybackTime(float seconds) {
    const std::scoped_lock lock(_lock);
    // Clips keep their start times, so this shifts where each one stands; the running vibration
    // isn't rebuilt here.
    _time = seconds;
}
