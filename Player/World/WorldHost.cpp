#include "World/WorldHost.h"

#include "Host/KivoWorldActivityCommand.h"
#include "Host/KivoWorldActivityMessage.h"
#include "Host/KivoWorldMockResponder.h"
#include "Maths/Random.h"
#include "Records/Record.h"

#include <fmt/format.h>

// The town reports at most one abort for each id, and ignores news of the network that bears another.
Json WorldHost::LaunchPayload(Json given, const DeviceState& device) {
    Json payload = given.IsAbsent() ? Json(Json::Object()) : std::move(given);
    if (!payload.IsObject()) return payload;
    if (payload["startupId"].IsAbsent()) payload.Set("startupId", fmt::format("launch-{:08x}", Random::Shared().Below(1 << 30)));
    if (payload["networkStatus"].IsAbsent()) payload.Set("networkStatus", device.NetworkStatus);
    _startupId = payload["startupId"].Text();
    return payload;
}

void WorldHost::OnEntered() { Send(KivoWorldActivityMessage::SetHapticsEnabled, SetHapticsEnabledPayload{true}); }

void WorldHost::OnNetworkChanged(const DeviceState& device) {
    Send(KivoWorldActivityMessage::SetNetworkAvailability, SetNetworkAvailabilityPayload{_startupId, device.NetworkStatus});
}

// There is no microphone, so a recording fails to start, as on a device without speech recognition.
Task<std::string> WorldHost::OnMessageAsync(std::string json) {
    const Json command = Json::Parse(json);
    if (command["type"].Text() == KivoWorldActivityCommandType::GradeSpeechLexeme)
        co_return KivoWorldMockResponder::GradeSpeechLexeme(command["payload"]);
    if (command["type"].Text() == KivoWorldActivityCommandType::StartRecording)
        Send(KivoWorldActivityMessage::SpeechRecognitionStartFailed,
             SpeechRecognitionStartFailedPayload{SpeechRecognitionStartFailureReason::Unavailable});
    co_return WriteRecord(CommandAck{.Accepted = true}, Dialect::Bridge);
}
