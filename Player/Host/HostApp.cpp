/*
 * Takes one activity at a time through Loading, Entered and Ended, and writes down the calls that
 * the module makes. Start sends the module a lifecycle message or shows a scene of the host's own;
 * the callbacks then move the state on. The state belongs to the activity started last, whereas a
 * callback may still concern the one before it, so some handlers look at the state before they
 * act.
 */
#include "Host/HostApp.h"

#include "Host/HostedActivity.h"
#include "Runtime/CurrentEngine.h"
#include "Runtime/Engine.h"

#include <cmath>

namespace {

// Messages travel as text; here they are easier to read as what they are.
Json Readable(const std::string& text) {
    try {
        // Text that isn't JSON is kept as a plain string, so it can still be written down.
        return Json::Parse(text);
    } catch (const JsonError&) { return text; }
}

// Takes the reply by value: the caller may return before the answer is there, and a reference
// could dangle by then.
Task<> ReplyWhenDone(Task<std::string> answer, IEngioHost::Reply reply) { reply(co_await answer); }

}  // namespace

void HostApp::Disconnect() {
    // With the state at Ended, a late OnDidEnterActivity returns before it would use the host that
    // is dropped here.
    _state = State::Ended;
    _activityHost.reset();
}

std::optional<double> HostApp::ActivityTime() const { return _enteredAt ? std::optional(_now - *_enteredAt) : std::nullopt; }

bool HostApp::IsLoadingIntoBlack() const { return IsLoading() && _activity->BeginsBlack; }

// The module rejects a start of the activity that is loading, and replaces any other.
void HostApp::Start(const HostedActivity& activity, const Json& payload) {
    if (IsLoading() || activity.IsOwnScene() || (_activity && _activity->IsOwnScene())) End();
    // A loading activity was ended above, so the same activity gets past this only while it is
    // entered. It then keeps its host and its state, and is just sent another start.
    if (_state == State::Ended || _activity != &activity) {
        _activityHost = activity.MakeHost(_engine->Get<Scenes>(), *_module);
        _activity = &activity;
        _state = State::Loading;
    }
    _abortReason.clear();
    if (activity.IsOwnScene())
        return _activityHost->ShowOwnScene(*_engine, [this] {
            // Keeps the time of the first entry, from which the stamps of all later lines count.
            _enteredAt = _enteredAt.value_or(_now);
            _state = State::Entered;
        });
    SendToModule(*_module, BridgeMessage::Lifecycle{LifecycleAction::StartActivity, std::string(activity.Id),
                                                    _activityHost->LaunchPayload(payload, _device), _learner});
}

void HostApp::End() {
    // Sets the new state and reads the old one together, so a second call sends nothing to the
    // module.
    if (std::exchange(_state, State::Ended) == State::Ended) return;
    if (_activity->IsOwnScene()) return _activityHost->HideOwnScene();
    SendToModule(*_module, BridgeMessage::Lifecycle{.Action = LifecycleAction::EndActivity});
}

void HostApp::SetDark(bool isDark) {
    _device.IsDark = isDark;
    SendToModule(*_module, BridgeMessage::Traits{isDark ? TraitsLayout::Dark : TraitsLayout::Light});
}

void HostApp::SetNetworkStatus(std::string status) {
    _device.NetworkStatus = std::move(status);
    // After the end the status is merely stored; the next start hands it to LaunchPayload with the
    // rest of the device.
    if (_state != State::Ended) _activityHost->OnNetworkChanged(_device);
}

Json HostApp::Stamped(Json::Object members) const {
    // Rounds to milliseconds, so 1.23456 is written as 1.235. Before the first entry the time is
    // 0.
    members.insert(members.begin(), {"at", std::round(ActivityTime().value_or(0) * 1000) / 1000});
    return members;
}

void HostApp::Print(Json::Object members) const { _output(Stamped(std::move(members))); }

void HostApp::Record(std::string_view call, Json::List arguments) {
    // Kept for Calls as well as written out, unlike the lines of Print.
    _output(_calls.emplace_back(Stamped({{"call", call}, {"arguments", std::move(arguments)}})));
}

void HostApp::OnInitialize() {
    _engine = CurrentEngine();
    Record("onEngioInitialize");
}

void HostApp::OnDidLoadActivity(const std::string& trackingProperties) {
    Record("onEngioDidLoadActivity", {Readable(trackingProperties)});
}

void HostApp::OnDidEnterActivity() {
    if (!_enteredAt) _enteredAt = _now;
    Record("onEngioDidEnterActivity");
    // Set even if the activity was ended while it loaded, so that IsIdle stays false until its
    // exit is reported.
    _isShowing = true;
    // An entry that arrives after End must not bring the state back to Entered.
    if (_state == State::Ended) return;
    _state = State::Entered;
    _activityHost->OnEntered();
}

// While the next activity loads, this is about the one before it.
void HostApp::OnWillExitActivity() {
    Record("onEngioWillExitActivity");
    if (_activityHost && !IsLoading()) _activityHost->OnWillExit();
}

void HostApp::OnDidExitActivity() {
    Record("onSceneDidUnload");
    _isShowing = false;
    // Loading is left alone, since the exit is then that of the activity before.
    if (_state == State::Entered) _state = State::Ended;
}

// While the next activity loads, this is about the one before it, which leaves anyway.
void HostApp::OnFinished() {
    if (!IsLoading()) End();
}

void HostApp::OnSessionCompleted(const std::string& gradingModel, const std::string& trackingData) {
    Record("onSessionCompleted", {Readable(gradingModel), Readable(trackingData)});
    OnFinished();
}

void HostApp::OnSessionDismissed(const std::string& trackingData) {
    Record("onSessionDismissed", {Readable(trackingData)});
    OnFinished();
}

void HostApp::Dismiss(std::string_view screenToShow) {
    Record("dismiss", {screenToShow});
    OnFinished();
}

std::string HostApp::SendMessageSync(const std::string& message) {
    Record("sendMessageSync", {Readable(message)});
    return _activityHost ? _activityHost->OnMessageSync(message) : std::string();
}

// An activity that gives up says so; it must have ended before it can be started again.
void HostApp::SendMessageAsync(const std::string& message, const Reply& reply) {
    const Json command = Readable(message);
    Record("sendMessageAsync", {command});
    if (command["type"].Text() == "EngioActivityMessage.Aborted") {
        _abortReason = command["payload"]["reason"].Text();
        End();
    }
    // End leaves the host in place, so a command that aborts is still answered by it. Without a
    // host the reply is empty.
    if (!_activityHost) return reply({});
    ReplyWhenDone(_activityHost->OnMessageAsync(message), reply).Forget();
}

void HostApp::OnTrackEvent(const std::string& name, const std::string& properties) {
    Record("onTrackEvent", {name, Readable(properties)});
}
