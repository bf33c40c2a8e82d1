/*
 * Declares the endpoints for the Android app, in three kinds. Some forward to a static method of
 * the host through Call, some do nothing, and some return a fixed value without asking the host.
 * The names in LifecycleEndpoints are the contract with the app and must match its methods letter
 * for letter. Messages in the other direction come through the receiver, which this object shares
 * with the host.
 */
#pragma once
#include "Bridge/IEngioBridgeNativeEndpoints.h"
#include "Bridge/IHostApp.h"

class AndroidEngioMessageReceiver;
class EngioBridge;

// The bridge inside the Android app. What that app has no method for does nothing or has a fixed answer.
class AndroidEngioBridgePlatform final : public Living, public IEngioBridgeNativeEndpoints {
public:
    // This is a binary class name, in which the dollar sign marks EngioEndpoints as nested in
    // EngioBridge. A dot in its place would not name the class.
    static constexpr const char* HostClass = "com.korvalin.feature.engio.EngioBridge$EngioEndpoints";
    // The static methods of that class.
    struct LifecycleEndpoints {
        static constexpr const char* RegisterEngioMessageReceiver = "registerEngioMessageReceiver";
        static constexpr const char* OnEngioInitialize = "onEngioInitialize";
        static constexpr const char* OnEngioDidEnterActivity = "onEngioDidEnterActivity";
        static constexpr const char* OnEngioWillExitActivity = "onEngioWillExitActivity";
        // This is what OnEngioDidExitActivity calls, the one endpoint whose host method has a
        // different name.
        static constexpr const char* OnSceneDidUnload = "onSceneDidUnload";
        static constexpr const char* OnSessionCompleted = "onSessionCompleted";
        static constexpr const char* OnSessionDismissed = "onSessionDismissed";
        static constexpr const char* OnTrackEvent = "onTrackEvent";
        static constexpr const char* OnRecordLog = "onRecordLog";
        static constexpr const char* SendMessageAsync = "sendMessageAsync";
    };

    AndroidEngioBridgePlatform(IHostApp& host, EngioBridge& bridge) : _host(host), _bridge(bridge) {}
    ~AndroidEngioBridgePlatform() override;

    Task<EngioEnvironmentConfig> Initialize() override;
    NativeToEngioDebugConfig GetDebugConfig() override { return {}; }
    void OnEngioDidLoadActivity(const Json&) override {}
    void OnEngioWillEnterActivity() override {}
    void OnEngioDidEnterActivity() override;
    void OnEngioDidRejectActivityStart() override {}
    void OnEngioWillExitActivity() override;
    void OnEngioDidExitActivity() override;
    void OnSessionCompleted(const Json& gradingModel, const Json& trackingData) override;
    void OnSessionDismissed(const Json& trackingData) override;
    void Track(const std::string& eventName, const Json& properties) override;
    void RecordLog(int logLevel, const std::string& channel, const std::string& message, const std::string& stackTrace) override;
    // Each experiment gets the control condition here, whatever the context.
    ExperimentCondition GetExperimentCondition(const Experiment&, const std::string&) override {
        return ExperimentCondition::Control;
    }
    // An empty string here means only that the host was not asked. A command that has to reach
    // this host must go through SendMessageAsync.
    std::string SendMessageSync(const std::string&) override { return {}; }
    std::string SendMessageSync(const Json&) override { return {}; }
    Task<std::string> SendMessageAsync(std::string messageJson) override;
    // Commands sent through EngioBridge don't end here, as the bridge prints the tree and calls
    // the overload for text.
    Task<std::string> SendMessageAsync(Json) override { co_return std::string(); }
    void Dismiss(NativeScreen) override {}

private:
    // Lets the host's exceptions through, so each caller decides whether a failure matters.
    std::optional<std::string> Call(const char* method, const std::vector<IHostApp::Argument>& arguments = {});

    IHostApp& _host;
    EngioBridge& _bridge;
    // Null until Initialize, and kept so that the destructor can dispose of it while the host
    // still has its own share.
    std::shared_ptr<AndroidEngioMessageReceiver> _receiver;
};
