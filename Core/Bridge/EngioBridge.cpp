/*
 * Joins the host and the module. Incoming JSON is read into a record by ProcessMessage, and
 * Publish puts it on the stream for its type. Outgoing calls go to the platform's endpoints, which
 * are made in the constructor, and messages are logged on the way. Log records take a shorter
 * path: BridgeLoggerOutput calls the platform directly, from whichever thread logs. Dispose ends
 * both directions and also runs from the destructor.
 */
#include "Bridge/EngioBridge.h"

#include "Bridge/BridgeLoggerOutput.h"
#include "Bridge/EngioBridgePlatform.h"
#include "Bridge/EngioBridgeReceiver.h"
#include "Logging/Log.h"
#include "Logging/MaskSecrets.h"
#include "Records/Record.h"
#include "Scene/Scenes.h"

// Make gets a bridge that is still being built: the streams and the loop are there, but _platform
// is not, so Make must not call Native(). The log output comes last because it refers to the
// finished platform, an order set by the fields in the header.
EngioBridge::EngioBridge(const EngioBridgePlatform& platform, Scenes& scenes, Loop& loop)
    : _loop(loop), _platform(platform.Make(*this)), _loggerOutput(std::make_shared<BridgeLoggerOutput>(*_platform)) {
    LogOutputs::Add(_loggerOutput);
    SceneObject& object = scenes.Create("EngioBridgeReceiver");
    scenes.Move(object, scenes.Persistent());
    object.Add<EngioBridgeReceiver>(*this);
    _receiver = object;
}

EngioBridge::~EngioBridge() { Dispose(); }

void EngioBridge::Dispose() {
    OnTraits.Dispose();
    OnLifecycle.Dispose();
    OnActivity.Dispose();
    // The output holds a bare pointer to the platform. It is taken off the list first, and its
    // Dispose then waits for threads still in RecordLog, so that _platform can be destroyed
    // afterwards.
    LogOutputs::Remove(*_loggerOutput);
    _loggerOutput->Dispose();
    if (const auto receiver = _receiver.Lock()) receiver->Destroy();
}

template <class T>
void EngioBridge::ProcessMessage(const std::string& json) {
    // Secrets are masked only in the logged copy, and the text that is read below is unchanged.
    Log::CommunicationBridge().Log("Processing message of type " + std::string(ShortTypeName<T>()) +
                                   " from native:" + Fenced(MaskSecrets(json)));
    // The record is optional so that a JSON null can be told from a message whose fields are all
    // missing. Text that fails with a JsonError also leaves it empty, and so logs two entries: the
    // exception and the error below.
    std::optional<T> message;
    try {
        message = ReadRecord<std::optional<T>>(json, Dialect::Bridge);
    } catch (const JsonError& error) { Log::CommunicationBridge().Exception(error); }
    if (!message) {
        Log::CommunicationBridge().Error("Received null message after deserialization. ");
        return;
    }
    Publish(*message);
}
// The template's body is in this file, so the receivers can link only to the types listed here. A
// new kind of message needs a line here, a place in BridgeMessage::Any and a branch in Publish.
template void EngioBridge::ProcessMessage<BridgeMessage::Traits>(const std::string&);
template void EngioBridge::ProcessMessage<BridgeMessage::Lifecycle>(const std::string&);
template void EngioBridge::ProcessMessage<BridgeMessage::Generic>(const std::string&);

void EngioBridge::Publish(const BridgeMessage::Any& message) {
    // The variant holds one alternative at a time, so only one of the three branches runs.
    if (const auto* traits = std::get_if<BridgeMessage::Traits>(&message)) OnTraits.Publish(*traits);
    if (const auto* lifecycle = std::get_if<BridgeMessage::Lifecycle>(&message)) OnLifecycle.Publish(*lifecycle);
    if (const auto* generic = std::get_if<BridgeMessage::Generic>(&message)) OnActivity.Publish(*generic);
}

Task<EngioEnvironmentConfig> EngioBridge::Initialize() { return _platform->Initialize(); }
NativeToEngioDebugConfig EngioBridge::GetDebugConfig() { return _platform->GetDebugConfig(); }
void EngioBridge::OnEngioDidLoadActivity(const Json& trackingProperties) {
    _platform->OnEngioDidLoadActivity(trackingProperties);
}
void EngioBridge::OnEngioWillEnterActivity() { _platform->OnEngioWillEnterActivity(); }
void EngioBridge::OnEngioDidEnterActivity() { _platform->OnEngioDidEnterActivity(); }
void EngioBridge::OnEngioDidRejectActivityStart() { _platform->OnEngioDidRejectActivityStart(); }
void EngioBridge::OnEngioWillExitActivity() { _platform->OnEngioWillExitActivity(); }
void EngioBridge::OnEngioDidExitActivity() { _platform->OnEngioDidExitActivity(); }
void EngioBridge::OnSessionCompleted(const Json& gradingModel, const Json& trackingData) {
    _platform->OnSessionCompleted(gradingModel, trackingData);
}
void EngioBridge::OnSessionDismissed(const Json& trackingData) { _platform->OnSessionDismissed(trackingData); }
void EngioBridge::Track(const std::string& eventName, const Json& properties) { _platform->Track(eventName, properties); }
// The log output does not come through here, so a change in this method would not affect forwarded
// records.
void EngioBridge::RecordLog(int logLevel, const std::string& channel, const std::string& message, const std::string& stackTrace) {
    _platform->RecordLog(logLevel, channel, message, stackTrace);
}
ExperimentCondition EngioBridge::GetExperimentCondition(const Experiment& experiment, const std::string& context) {
    return _platform->GetExperimentCondition(experiment, context);
}
void EngioBridge::Dismiss(NativeScreen screen) { _platform->Dismiss(screen); }

static void LogSent(const std::string& json) {
    Log::CommunicationBridge().Log("Sending message to native:" + Fenced(MaskSecrets(json)));
}

std::string EngioBridge::SendMessageSync(const std::string& messageJson) {
    LogSent(messageJson);
    return _platform->SendMessageSync(messageJson);
}
// The tree is printed and sent as text, so it is logged like any other message and the platform's
// own overload for Json is not used.
std::string EngioBridge::SendMessageSync(const Json& message) { return SendMessageSync(message.Print()); }

// This is not a coroutine: the message is logged as soon as the method is called, and the
// platform's task is handed straight to the caller.
Task<std::string> EngioBridge::SendMessageAsync(std::string messageJson) {
    LogSent(messageJson);
    return _platform->SendMessageAsync(std::move(messageJson));
}
Task<std::string> EngioBridge::SendMessageAsync(Json message) { return SendMessageAsync(message.Print()); }
