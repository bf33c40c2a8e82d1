#pragma once
#include "EngioModule.h"
#include "Host/ActivityHost.h"

struct HostedActivity;

// The native app's part: starts and ends activities, answers the module, and writes each of its calls down as one line of JSON.
class HostApp final : public IEngioHost {
public:
    using Output = std::function<void(const Json& line)>;

    HostApp(KivoIdentity learner, Output output) : _learner(std::move(learner)), _output(std::move(output)) {}

    void Connect(EngioModule& module) { _module = &module; }
    // Before the module goes.
    void Disconnect();
    // Known once the module is up. Only the tools that look inside use it.
    Engine* GetEngine() const { return _engine; }

    // The host's clock counts its own frames, so it goes on while the module is paused.
    void Advance(double seconds) { _now += seconds; }
    double Now() const { return _now; }
    // Since an activity was entered for the first time; nothing before.
    std::optional<double> ActivityTime() const;

    void Start(const HostedActivity& activity, const Json& payload);
    void End();
    void SetDark(bool isDark);
    void SetNetworkStatus(std::string status);

    const DeviceState& Device() const { return _device; }
    bool IsLoading() const { return _state == State::Loading; }
    bool IsLoadingIntoBlack() const;
    bool IsIdle() const { return _state == State::Ended && !_isShowing; }
    ActivityHost* OnScreen() const { return _state == State::Entered ? _activityHost.get() : nullptr; }
    // Also for an activity that has ended without closing the microphone.
    bool IsRecording() const { return _activityHost && _activityHost->IsRecording(); }
    // Why the last activity gave up; empty if it didn't.
    const std::string& AbortReason() const { return _abortReason; }

    // Writes a line, with the time in front.
    void Print(Json::Object members) const;
    const std::vector<Json>& Calls() const { return _calls; }

    void OnInitialize() override;
    void OnWillEnterActivity() override { Record("onEngioWillEnterActivity"); }
    void OnDidLoadActivity(const std::string& trackingProperties) override;
    void OnDidEnterActivity() override;
    void OnDidRejectActivityStart() override { Record("onEngioDidRejectActivityStart"); }
    void OnWillExitActivity() override;
    void OnDidExitActivity() override;
    void OnSessionCompleted(const std::string& gradingModel, const std::string& trackingData) override;
    void OnSessionDismissed(const std::string& trackingData) override;
    void Dismiss(std::string_view screenToShow) override;
    std::string SendMessageSync(const std::string& message) override;
    void SendMessageAsync(const std::string& message, const Reply& reply) override;
    void OnTrackEvent(const std::string& name, const std::string& properties) override;

private:
    enum class State { Ended, Loading, Entered };  // of the activity that was started last

    Json Stamped(Json::Object members) const;
    void Record(std::string_view call, Json::List arguments = {});
    void OnFinished();

    const KivoIdentity _learner;
    const Output _output;
    EngioModule* _module = nullptr;
    Engine* _engine = nullptr;

    DeviceState _device;
    State _state = State::Ended;
    bool _isShowing = false;  // this activity or the one before it
    const HostedActivity* _activity = nullptr;
    std::shared_ptr<ActivityHost> _activityHost;
    std::string _abortReason;

    double _now = 0;
    std::optional<double> _enteredAt;
    std::vector<Json> _calls;
};
