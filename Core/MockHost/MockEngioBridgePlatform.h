/*
 * Stands in for the host app's end of the bridge. Nearly every call is forwarded unchanged to the
 * responder installed at that moment, so SetResponder redirects later calls without the module
 * noticing. In the other direction the responder reaches the module through its Receiver pointer,
 * which SetResponder points at this object and the destructor clears.
 */
#pragma once
#include "Bridge/EngioBridge.h"
#include "MockHost/IMockResponder.h"

// Runs the module without the host app: everything that the module tells or asks the host goes to a responder.
class MockEngioBridgePlatform final : public Living, public IEngioBridgeNativeEndpoints, public IMockBridgeReceiver {
public:
    // Starts with a DefaultMockResponder.
    explicit MockEngioBridgePlatform(EngioBridge& bridge, std::shared_ptr<IMockResponder> responder = {});
    // Leaves the responder itself alive if somebody else holds it.
    ~MockEngioBridgePlatform() override;

    // Without a responder nobody hears anything, all answers are empty, and the debug menu is off.
    void SetResponder(std::shared_ptr<IMockResponder> responder);
    // Converts the message to JSON and gives it to the bridge, after the delay if that is
    // positive.
    Task<> ReceiveMessage(BridgeMessage::Any message, double delay = 0) override;

    // The task is the responder's own, so its config reaches the module unaltered.
    Task<EngioEnvironmentConfig> Initialize() override { return _responder->Initialize(); }
    NativeToEngioDebugConfig GetDebugConfig() override { return _responder->GetDebugConfig(); }
    void OnEngioDidLoadActivity(const Json& trackingProperties) override {
        _responder->OnEngioDidLoadActivity(trackingProperties);
    }
    void OnEngioWillEnterActivity() override { _responder->OnEngioWillEnterActivity(); }
    void OnEngioDidEnterActivity() override { _responder->OnEngioDidEnterActivity(); }
    void OnEngioDidRejectActivityStart() override { _responder->OnEngioDidRejectActivityStart(); }
    void OnEngioWillExitActivity() override { _responder->OnEngioWillExitActivity(); }
    void OnEngioDidExitActivity() override { _responder->OnEngioDidExitActivity(); }
    void OnSessionCompleted(const Json& gradingModel, const Json& trackingData) override {
        _responder->OnSessionCompleted(gradingModel, trackingData);
    }
    void OnSessionDismissed(const Json& trackingData) override { _responder->OnSessionDismissed(trackingData); }
    // Not a plain forward: it also writes the event to the log.
    void Track(const std::string& eventName, const Json& properties) override;
    void RecordLog(int logLevel, const std::string& channel, const std::string& message, const std::string& stackTrace) override {
        _responder->RecordLog(logLevel, channel, message, stackTrace);
    }
    // Not a plain forward: an answer without a value is turned into Control.
    ExperimentCondition GetExperimentCondition(const Experiment& experiment, const std::string& context) override;
    std::string SendMessageSync(const std::string& messageJson) override { return _responder->SendMessageSync(messageJson); }
    std::string SendMessageSync(const Json& message) override { return _responder->SendMessageSync(message); }
    Task<std::string> SendMessageAsync(std::string messageJson) override {
        // The text was taken by value, so it can be moved on without another copy.
        return _responder->SendMessageAsync(std::move(messageJson));
    }
    Task<std::string> SendMessageAsync(Json message) override { return _responder->SendMessageAsync(std::move(message)); }
    void Dismiss(NativeScreen screen) override { _responder->Dismiss(screen); }

private:
    // Only a reference, so the bridge must outlive this object.
    EngioBridge& _bridge;
    // Not null once the constructor has run: it calls SetResponder, which puts an AbsentResponder
    // in place of null. The forwarding methods rely on this and don't check.
    std::shared_ptr<IMockResponder> _responder;
};
