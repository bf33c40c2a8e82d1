#include "World/WorldHost.h"

#include "Bridge/SpeechRecognitionConfig.h"
#include "Host/KivoWorldActivityMessage.h"
#include "Maths/Random.h"
#include "Records/Record.h"

#include <map>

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

Task<std::string> WorldHost::OnMessageAsync(std::string json) {
    using Type = KivoWorldActivityCommandType;
    const auto [type, payload] = ReadRecord<KivoWorldActivityCommand>(json, Dialect::Bridge);
    if (type == Type::GradeSpeechLexeme)
        co_return WriteRecord(TypedSpeech::Grade(FromJson<GradeSpeechLexemeCommandPayload>(payload, Dialect::Bridge)),
                              Dialect::Bridge);
    if (type == Type::StartRecording) _speech.Start(FromJson<SpeechRecognitionConfig>(payload, Dialect::Bridge));
    if (type == Type::FinishRecording) _speech.Finish();
    if (type == Type::CancelRecording) _speech.Cancel();
    co_return WriteRecord(CommandAck{.Accepted = true}, Dialect::Bridge);
}

bool WorldHost::SetMicrophone(const std::string& trouble) {
    using enum TypedSpeech::Trouble;
    static const std::map<std::string, TypedSpeech::Trouble> Troubles{
        {"working", None}, {"refused", Refused}, {"silence", Silence}, {"no-reply", NoReply}, {"late", Late}};
    if (Troubles.contains(trouble)) _speech.SetTrouble(Troubles.at(trouble));
    return Troubles.contains(trouble);
}
