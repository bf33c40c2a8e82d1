/*
 * Stands between the module and the activity's own responder. Calls are written to standard output
 * as JSON, and those that concern the activity then go on through Activity(). On the way it notes
 * what the host asks for later: whether the module is ready, when an activity was first entered,
 * and whether one wants to leave or has left. The end of a session and a dismissal stop here and
 * only raise the wish to exit; leaving itself is noted in OnEngioDidExitActivity.
 */
#include "Host/HostResponder.h"

#include "Loop/Clocks.h"
#include "Records/EnumNames.h"

#include <cstdio>

namespace {

// Messages travel as text; here they are easier to read as what they are.
Json Readable(const std::string& text) {
    // Text that doesn't parse is kept as a JSON string, so the call can still be written down.
    try {
        return Json::Parse(text);
    } catch (const JsonError&) { return text; }
}

}  // namespace

void HostResponder::Write(std::string_view call, Json::List arguments) const {
    // Before the first entry the time is written as 0.
    const Json line(Json::Object{{"at", ActivityTime().value_or(0)}, {"call", call}, {"arguments", std::move(arguments)}});
    std::puts(line.Print().c_str());
    // Into a pipe or a file stdout is held back in blocks; flushing lets a reader see each line as
    // it happens.
    std::fflush(stdout);
}

IMockResponder& HostResponder::Activity() {
    // Handed on before each use, so that an activity put in place by SetActivity has the current
    // receiver too.
    _activity->Receiver = Receiver;
    return *_activity;
}

void HostResponder::Send(BridgeMessage::Any message) {
    // Without a receiver the message is dropped. Nobody waits for the receiver's task.
    if (Receiver) Receiver->ReceiveMessage(std::move(message)).Forget();
}

// The game clock leaves out the pauses, so they are added: 10 seconds played and 4 paused make 14.
double HostResponder::Now() const { return _clocks.Game() + _pausedSeconds; }

std::optional<double> HostResponder::ActivityTime() const {
    return _enteredAt ? std::optional(Now() - *_enteredAt) : std::nullopt;
}

Task<EngioEnvironmentConfig> HostResponder::Initialize() {
    Write("onEngioInitialize");
    _isModuleReady = true;
    co_return EngioEnvironmentConfig{.IsDebugMenuEnabled = true};
}

void HostResponder::OnEngioDidLoadActivity(const Json& trackingProperties) {
    Write("onEngioDidLoadActivity", {trackingProperties});
    Activity().OnEngioDidLoadActivity(trackingProperties);
}

void HostResponder::OnEngioWillEnterActivity() {
    Write("onEngioWillEnterActivity");
    Activity().OnEngioWillEnterActivity();
}

void HostResponder::OnEngioDidEnterActivity() {
    // Set before Write, so that this very line is measured from the entry. Later entries don't
    // start the time again.
    if (!_enteredAt) _enteredAt = Now();
    Write("onEngioDidEnterActivity");
    Activity().OnEngioDidEnterActivity();
}

void HostResponder::OnEngioDidRejectActivityStart() {
    Write("onEngioDidRejectActivityStart");
    Activity().OnEngioDidRejectActivityStart();
}

void HostResponder::OnEngioWillExitActivity() {
    Write("onEngioWillExitActivity");
    Activity().OnEngioWillExitActivity();
}

void HostResponder::OnEngioDidExitActivity() {
    Write("onSceneDidUnload");
    _hasExited = true;
    Activity().OnEngioDidExitActivity();
}

void HostResponder::OnSessionCompleted(const Json& gradingModel, const Json& trackingData) {
    Write("onSessionCompleted", {gradingModel, trackingData});
    _isExitWanted = true;
}

void HostResponder::OnSessionDismissed(const Json& trackingData) {
    Write("onSessionDismissed", {trackingData});
    _isExitWanted = true;
}

void HostResponder::Track(const std::string& eventName, const Json& properties) {
    Write("onTrackEvent", {eventName, properties});
}

ExperimentCondition HostResponder::GetExperimentCondition(const Experiment& experiment, const std::string& context) {
    return Activity().GetExperimentCondition(experiment, context);
}

std::string HostResponder::SendMessageSync(const std::string& messageJson) {
    Write("sendMessageSync", {Readable(messageJson)});
    return Activity().SendMessageSync(messageJson);
}

// An activity that gives up says so; it must have ended before it can be started again.
Task<std::string> HostResponder::SendMessageAsync(std::string messageJson) {
    // Parsed only for the written line and for the type; what goes on to the activity is the text
    // as it came.
    const Json message = Readable(messageJson);
    Write("sendMessageAsync", {message});
    if (message["type"].Text() == "EngioActivityMessage.Aborted") _isExitWanted = true;
    return Activity().SendMessageAsync(std::move(messageJson));
}

void HostResponder::Dismiss(NativeScreen screen) {
    Write("dismiss", {EnumName(screen)});
    _isExitWanted = true;
}
