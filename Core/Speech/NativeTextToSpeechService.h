#pragma once
#include "Messaging/BufferedStream.h"
#include "Services/AbstractService.h"
#include "Speech/NativeTextToSpeechPlatform.h"

class INativeTextToSpeechService {
public:
    virtual ~INativeTextToSpeechService() = default;
};

// Tells whether the device is speaking. Nothing makes it speak yet.
class NativeTextToSpeechService final : public AbstractService, public INativeTextToSpeechService {
public:
    void Dispose() override {
        _platform.reset();
        _speaking.Dispose();
    }

    ISubscriber<bool>& OnSpeakingChanged() { return _speaking; }

private:
    std::unique_ptr<INativeTextToSpeechPlatform> _platform = NativeTextToSpeechPlatformFactory::Create();
    BufferedStream<bool> _speaking{false};
};
