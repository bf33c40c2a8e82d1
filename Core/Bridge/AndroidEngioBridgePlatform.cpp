/*
 * Turns the bridge's endpoints into static calls on a class of the Android app, with JSON passed
 * as printed text. Initialize has to come first, as it gives the host the receiver through which
 * its messages come back. Failures of Track, RecordLog and SendMessageAsync are logged and go no
 * further, while those of the activity and session calls reach the caller.
 */
#include "Bridge/AndroidEngioBridgePlatform.h"

#include "Bridge/AndroidEngioMessageReceiver.h"
#include "Logging/Log.h"

// The host may still hold the receiver, so it is cut off from the loop here. There is none if
// Initialize never ran.
AndroidEngioBridgePlatform::~AndroidEngioBridgePlatform() {
    if (_receiver) _receiver->Dispose();
}

std::optional<std::string> AndroidEngioBridgePlatform::Call(const char* method,
                                                            const std::vector<IHostApp::Argument>& arguments) {
    return _host.CallStatic(HostClass, method, arguments);
}

Task<EngioEnvironmentConfig> AndroidEngioBridgePlatform::Initialize() {
    // The receiver is registered before the host hears of the initialisation, so that whatever it
    // sends in answer already has a way in.
    _receiver = std::make_shared<AndroidEngioMessageReceiver>(_bridge);
    try {
        // A host without this method is no reason to stop: its messages can still come as scene
        // messages to EngioBridgeReceiver.
        Call(LifecycleEndpoints::RegisterEngioMessageReceiver, {_receiver});
    } catch (const std::exception& failure) {
        Log::CommunicationBridge().Warning(
            "Failed to register IEngioMessageReceiver — host app may not support synchronous bridge yet. Falling back to "
            "EngioSendMessage. Error: " +
            std::string(failure.what()));
    }
    // This call stands outside the try, so its failure ends Initialize and reaches whoever awaits
    // the task.
    Call(LifecycleEndpoints::OnEngioInitialize);
    EngioEnvironmentConfig config;
    config.IsDebugMenuEnabled = true;
    co_return config;
}

void AndroidEngioBridgePlatform::OnEngioDidEnterActivity() { Call(LifecycleEndpoints::OnEngioDidEnterActivity); }
void AndroidEngioBridgePlatform::OnEngioWillExitActivity() { Call(LifecycleEndpoints::OnEngioWillExitActivity); }
void AndroidEngioBridgePlatform::OnEngioDidExitActivity() { Call(LifecycleEndpoints::OnSceneDidUnload); }
void AndroidEngioBridgePlatform::OnSessionCompleted(const Json& gradingModel, const Json& trackingData) {
    Call(LifecycleEndpoints::OnSessionCompleted, {gradingModel.Print(), trackingData.Print()});
}
void AndroidEngioBridgePlatform::OnSessionDismissed(const Json& trackingData) {
    Call(LifecycleEndpoints::OnSessionDismissed, {trackingData.Print()});
}

void AndroidEngioBridgePlatform::Track(const std::string& eventName, const Json& properties) {
    try {
        Call(LifecycleEndpoints::OnTrackEvent, {eventName, properties.Print()});
    } catch (const std::exception& failure) { Log::CommunicationBridge().Exception(failure); }
}

void AndroidEngioBridgePlatform::RecordLog(int logLevel, const std::string& channel, const std::string& message,
                                           const std::string& stackTrace) {
    try {
        // An empty stack trace is passed as a default Argument and not as an empty string.
        Call(LifecycleEndpoints::OnRecordLog,
             {logLevel, channel, message, stackTrace.empty() ? IHostApp::Argument() : stackTrace});
    } catch (const std::exception& failure) {
        Log::CommunicationBridge().Exception(failure);  // to the console only, as this runs while a record is forwarded
    }
}

Task<std::string> AndroidEngioBridgePlatform::SendMessageAsync(std::string messageJson) {
    try {
        // No answer, an empty answer and a failed call all give the caller an empty string, so it
        // can't tell them apart.
        co_return Call(LifecycleEndpoints::SendMessageAsync, {messageJson}).value_or("");
    } catch (const std::exception& failure) { Log::CommunicationBridge().Exception(failure); }
    co_return std::string();
}
