/*
 * Turns the bridge's calls into calls to the host, with Json printed to text on the way, so the
 * host handles plain strings. Most calls pass straight through and keep no state. Asynchronous
 * messages are the exception: each gets a number, and its completion waits in a map until the
 * reply with that number has come through the mailbox.
 */
#pragma once
#include "Bridge/IEngioBridgeNativeEndpoints.h"
#include "EngioModule.h"
#include "Tasks/Completion.h"

#include <map>

class Display;
class HostMailbox;

// The host as the bridge sees it.
class HostEndpoints final : public Living, public IEngioBridgeNativeEndpoints {
public:
    // The host, the loop and the display are only referred to, so they must outlive this object.
    // The mailbox is shared.
    HostEndpoints(IEngioHost& host, std::shared_ptr<HostMailbox> mailbox, Loop& loop, Display& display,
                  EngioEnvironmentConfig environment)
        : _host(host), _mailbox(std::move(mailbox)), _loop(loop), _display(display), _environment(std::move(environment)) {}

    Task<EngioEnvironmentConfig> Initialize() override;
    NativeToEngioDebugConfig GetDebugConfig() override { return {}; }
    void OnEngioDidLoadActivity(const Json& trackingProperties) override { _host.OnDidLoadActivity(trackingProperties.Print()); }
    void OnEngioWillEnterActivity() override { _host.OnWillEnterActivity(); }
    void OnEngioDidEnterActivity() override { _host.OnDidEnterActivity(); }
    void OnEngioDidRejectActivityStart() override { _host.OnDidRejectActivityStart(); }
    void OnEngioWillExitActivity() override { _host.OnWillExitActivity(); }
    void OnEngioDidExitActivity() override;
    void OnSessionCompleted(const Json& gradingModel, const Json& trackingData) override {
        _host.OnSessionCompleted(gradingModel.Print(), trackingData.Print());
    }
    void OnSessionDismissed(const Json& trackingData) override { _host.OnSessionDismissed(trackingData.Print()); }
    void Track(const std::string& eventName, const Json& properties) override {
        _host.OnTrackEvent(eventName, properties.Print());
    }
    void RecordLog(int logLevel, const std::string& channel, const std::string& message, const std::string& stackTrace) override {
        _host.OnRecordLog(logLevel, channel, message, stackTrace);
    }
    // The host is asked each time, by the experiment's name alone; nothing is remembered here.
    ExperimentCondition GetExperimentCondition(const Experiment& experiment, const std::string& context) override {
        return {_host.GetExperimentCondition(experiment.Name, context)};
    }
    std::string SendMessageSync(const std::string& messageJson) override { return _host.SendMessageSync(messageJson); }
    std::string SendMessageSync(const Json& message) override { return SendMessageSync(message.Print()); }
    Task<std::string> SendMessageAsync(std::string messageJson) override;
    // Prints the message and goes on to the overload for text, so numbering and replies are
    // handled in one place.
    Task<std::string> SendMessageAsync(Json message) override { return SendMessageAsync(message.Print()); }
    void Dismiss(NativeScreen screen) override;

private:
    // Called only from a delivery of the mailbox, never straight from the host's callback, so the
    // map needs no lock.
    void TakeReply(long request, std::string json);

    IEngioHost& _host;
    // Shared with the reply callbacks, which may still post to it when this object is gone.
    const std::shared_ptr<HostMailbox> _mailbox;
    Loop& _loop;
    Display& _display;
    const EngioEnvironmentConfig _environment;
    // An entry stays until its reply comes; there is no time limit.
    std::map<long, Completion<std::string>> _unanswered;  // by the number of the request
    // Counted up before use, so the first request is number 1.
    long _requests = 0;
};
