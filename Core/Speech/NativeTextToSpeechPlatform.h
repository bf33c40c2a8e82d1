#pragma once
#include <memory>

// The device's own voice, owned for as long as the service lives.
class INativeTextToSpeechPlatform {
public:
    virtual ~INativeTextToSpeechPlatform() = default;
};

class AndroidNativeTextToSpeechPlatform final : public INativeTextToSpeechPlatform {};

struct NativeTextToSpeechPlatformFactory {
    static std::unique_ptr<INativeTextToSpeechPlatform> Create() { return std::make_unique<AndroidNativeTextToSpeechPlatform>(); }
};
