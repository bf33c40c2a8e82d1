// Plays haptic clips, several at once, as one vibration. A clock of its own, ticking every 10 ms, retires those that ended.
#pragma once
#include "Tremorlux/HapticInfo.h"
#include "Tremorlux/IVibrator.h"
#include "Tremorlux/Tremorclip.h"

#include <condition_variable>
#include <functional>
#include <memory>
#include <mutex>
#include <string_view>
#include <thread>
#include <vector>

enum class AndroidPredefinedEffect { Click, DoubleClick, Tick, Thud, Pop, HeavyClick, TextureTick };
enum class iOSPredefinedEffect {
    NotificationError,
    NotificationSuccess,
    NotificationWarning,
    ImpactLight,
    ImpactMedium,
    ImpactHeavy,
    ImpactSoft,
    ImpactRigid,
    SelectionFeedback
};

class TremorluxPlayer {
public:
    using Haptic = std::shared_ptr<const HapticInfo>;
    enum class Ticking { ByItself, ByHand };

    // Without a vibrator clips still start and end.
    explicit TremorluxPlayer(IVibrator* vibrator, Ticking ticking = Ticking::ByItself);
    ~TremorluxPlayer();

    // Nothing for a clip that is broken or empty.
    Haptic PlayTremorclip(std::string_view json);
    Haptic PlayTremorclip(const Tremorclip& clip);
    Haptic PlayFlat(float duration, float intensity, float sharpness);
    Haptic PlaySimpleTap(float intensity, float sharpness) { return PlayFlat(0.05f, intensity, sharpness); }
    // The vibrator is Android's, so the other effect is ignored.
    void PlayPredefinedHaptic(iOSPredefinedEffect iOSEffect, AndroidPredefinedEffect androidEffect);
    void PlayAndroidPredefined(int platformEffectId);
    void StopHaptic(const Haptic& haptic);

    bool HasAmplitudeControl() const;
    float PlaybackTime() const;
    void SetPlaybackTime(float seconds);

    // Set before the first clip; called on the thread that started or ended it.
    std::function<void(const HapticInfo&)> OnHapticStarted;
    std::function<void(const HapticInfo&)> OnHapticEnded;

    // The player's clock moves on by 10 ms.
    void Tick();

private:
    Haptic Add(HapticInfo info);
    void Vibrate();
    void Run(const std::stop_token& stop);

    IVibrator* _vibrator;
    mutable std::mutex _lock;  // guards the clips and the clock, never held while the device is called
    std::condition_variable_any _started;
    std::vector<Haptic> _playing;
    float _time = 0;
    std::mutex _deviceLock;  // "look what plays, cancel, vibrate" is one step: a stopped clip must not vibrate on
    std::jthread _thread;
};
