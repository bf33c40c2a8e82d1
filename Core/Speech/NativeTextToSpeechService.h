#pragma once
#include "Messaging/BufferedStream.h"
#include "Services/AbstractService.h"
#include "Speech/NativeTextToSpeechPlatform.h"

class INativeTextToSpeechService {
public:
    virtual ~INativeTextToSpeechService() = default;
};

// Tells whether the device is speaking. The module itself never makes it speak.
class NativeTextToSpeechService final : public AbstractService, public INativeTextToSpeechService {
public:
    explicit NativeTextToSpeechService(
        std::unique_ptr<INativeTextToSpeechPlatform> platform = NativeTextToSpeechPlatformFactory::Create())
        : _platform(std::move(platform)) {}

    void Dispose() override {
        _platform.reset();
        _speaking.Dispose();
    }

    ISubscriber<bool>& OnSpeakingChanged() { return _speaking; }

private:
    std::unique_ptr<INativeTextToSpeechPlatform> _platform;
    BufferedStream<bool> _speaking{false};
};
