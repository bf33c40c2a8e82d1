#pragma once
#include "World/TypedSpeech.h"

// The host app's part of the town: it names each launch, reports the network, and answers the town's commands.
class WorldHost final : public ActivityHost {
public:
    using ActivityHost::ActivityHost;

    Json LaunchPayload(Json given, const DeviceState& device) override;
    void OnEntered() override;
    void OnNetworkChanged(const DeviceState& device) override;
    Task<std::string> OnMessageAsync(std::string json) override;

    void OnKeys(const Input& input) override { _speech.OnKeys(input); }
    HostTextLine TextLine() const override { return _speech.TextLine(); }
    bool IsRecording() const override { return _speech.IsRecording(); }
    void Hear(const std::string& words) override { _speech.Hear(words); }
    bool IsHearing() const override { return _speech.IsHearing(); }
    bool SetMicrophone(const std::string& trouble) override;

private:
    std::string _startupId;
    TypedSpeech _speech{Module()};
};
