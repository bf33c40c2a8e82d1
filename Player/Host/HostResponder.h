#pragma once
#include "MockHost/DefaultMockResponder.h"

// Hears everything that the module tells or asks its host, and writes each call down as one line of JSON. What only the
// activity's own part of the host app can answer goes on to that one.
class HostResponder final : public Living, public IMockResponder {
public:
    HostResponder(const Clocks& clocks, std::shared_ptr<IMockResponder> activity)
        : _clocks(clocks), _activity(std::move(activity)) {}

    void SetActivity(std::shared_ptr<IMockResponder> activity) { _activity = std::move(activity); }
    void Send(BridgeMessage::Any message);

    bool IsModuleReady() const { return _isModuleReady; }
    // Since an activity was entered for the first time, with the pauses; nothing before.
    std::optional<double> ActivityTime() const;
    // The module's own clock stands still meanwhile.
    void PassPause(double seconds) { _pausedSeconds += seconds; }
    // Since the activity wished to go: its session is over, or it can't go on.
    bool IsExitWanted() const { return _isExitWanted; }
    bool HasExited() const { return _hasExited; }
    void ForgetExit() { _isExitWanted = _hasExited = false; }

    Task<EngioEnvironmentConfig> Initialize() override;
    NativeToEngioDebugConfig GetDebugConfig() override { return {}; }
    void OnEngioDidLoadActivity(const Json& trackingProperties) override;
    void OnEngioWillEnterActivity() override;
    void OnEngioDidEnterActivity() override;
    void OnEngioDidRejectActivityStart() override;
    void OnEngioWillExitActivity() override;
    void OnEngioDidExitActivity() override;
    void OnSessionCompleted(const Json& gradingModel, const Json& trackingData) override;
    void OnSessionDismissed(const Json& trackingData) override;
    void Track(const std::string& eventName, const Json& properties) override;
    void RecordLog(int, const std::string&, const std::string&, const std::string&) override {}  // the console has it already
    ExperimentCondition GetExperimentCondition(const Experiment& experiment, const std::string& context) override;
    std::string SendMessageSync(const std::string& messageJson) override;
    std::string SendMessageSync(const Json& message) override { return SendMessageSync(message.Print()); }
    Task<std::string> SendMessageAsync(std::string messageJson) override;
    Task<std::string> SendMessageAsync(Json message) override { return SendMessageAsync(message.Print()); }
    void Dismiss(NativeScreen screen) override;

private:
    void Write(std::string_view call, Json::List arguments = {}) const;
    IMockResponder& Activity();
    double Now() const;

    const Clocks& _clocks;
    std::shared_ptr<IMockResponder> _activity;
    std::optional<double> _enteredAt;
    double _pausedSeconds = 0;
    bool _isModuleReady = false, _isExitWanted = false, _hasExited = false;
};
