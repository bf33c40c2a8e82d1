#pragma once
#include "Bridge/ActivityMessageStream.h"
#include "Bridge/IEngioBridgeNativeEndpoints.h"
#include "Messaging/BufferedStream.h"

class BridgeLoggerOutput;
class Loop;
class SceneObject;
class Scenes;
struct EngioBridgePlatform;

// The one way between the module and the host app. What the host says comes out of three streams; what the module says goes
// through Native().
class EngioBridge final : public Living, private IEngioBridgeNativeEndpoints {
public:
    EngioBridge(const EngioBridgePlatform& platform, Scenes& scenes, Loop& loop);
    ~EngioBridge() override;
    void Dispose();

    IEngioBridgeNativeEndpoints& Native() { return *this; }

    // A new subscriber first gets the latest message, of OnActivity the latest of each type.
    BufferedStream<BridgeMessage::Traits> OnTraits;
    BufferedStream<BridgeMessage::Lifecycle> OnLifecycle;
    ActivityMessageStream OnActivity;

    // A message from the host, on the main thread. What can't be read is logged and dropped.
    template <class T>
    void ProcessMessage(const std::string& json);
    void Publish(const BridgeMessage::Any& message);

    Loop& GetLoop() const { return _loop; }

private:
    Task<EngioEnvironmentConfig> Initialize() override;
    NativeToEngioDebugConfig GetDebugConfig() override;
    void OnEngioDidLoadActivity(const Json& trackingProperties) override;
    void OnEngioWillEnterActivity() override;
    void OnEngioDidEnterActivity() override;
    void OnEngioDidRejectActivityStart() override;
    void OnEngioWillExitActivity() override;
    void OnEngioDidExitActivity() override;
    void OnSessionCompleted(const Json& gradingModel, const Json& trackingData) override;
    void OnSessionDismissed(const Json& trackingData) override;
    void Track(const std::string& eventName, const Json& properties) override;
    void RecordLog(int logLevel, const std::string& channel, const std::string& message, const std::string& stackTrace) override;
    ExperimentCondition GetExperimentCondition(const Experiment& experiment, const std::string& context) override;
    std::string SendMessageSync(const std::string& messageJson) override;
    std::string SendMessageSync(const Json& message) override;
    Task<std::string> SendMessageAsync(std::string messageJson) override;
    Task<std::string> SendMessageAsync(Json message) override;
    void Dismiss(NativeScreen screen) override;

    Loop& _loop;
    std::shared_ptr<IEngioBridgeNativeEndpoints> _platform;
    std::shared_ptr<BridgeLoggerOutput> _loggerOutput;
    Ref<SceneObject> _receiver;
};
