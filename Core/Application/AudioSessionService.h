#pragma once
#include "Application/ApplicationSignals.h"
#include "Injection/EntryPoints.h"
#include "Messaging/MessageChannel.h"

// On an iPhone, sound that goes on when the phone is muted. Other hosts need nothing.
struct IOSAudioSessionCategory {
    static void EnsurePlayback() {}
};

// The phone may have taken the sound away while the application was paused.
class AudioSessionService final : public Living, public IStartable {
public:
    explicit AudioSessionService(ISubscriber<ApplicationPauseSignal>& pauses) : _pauses(pauses) {}

    void Start() override {
        IOSAudioSessionCategory::EnsurePlayback();
        _pauses.Subscribe(*this, [](const ApplicationPauseSignal& signal) {
            if (!signal.IsPaused) IOSAudioSessionCategory::EnsurePlayback();
        });
    }

private:
    ISubscriber<ApplicationPauseSignal>& _pauses;
};
