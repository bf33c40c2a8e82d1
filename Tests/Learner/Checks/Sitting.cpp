/*
 * Runs the desktop host for a learner and turns what goes wrong into a Finding. See and Play drive
 * the script player, which calls back into Watch through BeforeFrame. Play and the two watchers
 * note each kind of trouble in _provocations, and those notes decide which logged errors, toasts
 * and aborts are excused. A call from the world arrives in OnCall, which can't throw there, so it
 * leaves its complaint in _wrongCall for the next Watch to throw.
 */
#include "Checks/Sitting.h"

#include "Records/Record.h"
#include "Server/LocalBackend.h"
#include "World/Progress/ProgressStore.h"

#include <fmt/ranges.h>

Sitting::Sitting(const HostOptions& options, bool isBackendFaulty, Diary& diary)
    : _options(options), _diary(diary), _host(options, [this](const Json& call) { OnCall(call); }) {
    // Each day gets its own course of trouble that can be repeated: seed 3 with 2 days ahead gives
    // 302. Seeds don't overlap while fewer than 100 days are ahead.
    if (isBackendFaulty) _trouble.emplace(options.Seed.value() * 100 + std::uint64_t(options.DaysAhead));
    _player.BeforeFrame = [this] { Watch(); };
}

Look Sitting::See() {
    _player.Launch();
    _lastLook = Look::Read(_player.Look());
    // The toast may outlast the trouble, so it is excused until 45 seconds after the last troubled
    // frame.
    if (_lastLook.Shows("Oops!") && !_provocations.IsRecent(Provocation::Backend, Now()))
        throw Finding("The error toast is shown, though the backend is well");
    return _lastLook;
}

bool Sitting::Play(const Json::Object& members) {
    const std::string text = Json(members).Print();
    const InputLine line = InputLine::Parse(text);
    // A line that waits leaves the calm time running; otherwise the picture would never be judged
    // while the learner keeps still.
    if (!line.Wait) _picture.Touch();
    // Written before the line is played, so that the diary names the deed even if a Finding ends
    // it.
    if (!line.Wait) _diary.Write("play  " + text + NameInLastLook(line));
    if (line.Microphone) _isMicrophoneTroubled = *line.Microphone != "working";
    if (line.Host == HostAction::Pause) _provocations.Note(Provocation::Microphone, Now());  // it cancels a recording
    try {
        _player.Play(line);
        return true;
    } catch (const LineFailed& failure) {
        _diary.Write(std::string("      ") + failure.what());
        return false;
    }
}

// What an id or a place stands for.
std::string Sitting::NameInLastLook(const InputLine& line) const {
    // A target with a place is compared by place, any other by its id. The first match in the last
    // look counts, which shows the screen as it was before this line.
    for (const auto& target : {line.Tap, line.Down, line.Drag})
        for (const auto& thing : _lastLook.Touchable)
            if (target && (target->Place ? thing.At == target->Place : thing.Id == target->Word))
                return "  " + thing.Name + ' ' + thing.Text;
    return {};
}

void Sitting::WriteLook() {
    const Look look = Look::Read(_player.Look());
    std::vector<std::string> names;
    for (const auto& thing : look.Touchable)
        if (!look.IsRoaming() || !thing.IsScenery()) names.push_back(thing.Name);
    _diary.Write(fmt::format("texts {}: {}", look.Scene, fmt::join(look.Texts, " | ")));
    _diary.Write(fmt::format("touch {}{}", look.IsRoaming() ? "the scenery, " : "", fmt::join(names, ", ")));
}

void Sitting::WaitForOverdueTasks() {
    // The trouble stays held when this returns; whoever wants it back must call
    // HoldBackendTrouble(false).
    HoldBackendTrouble(true);
    Wait(31);
}

LearnerProgress Sitting::SavedProgress() {
    return ProgressStore({.Progress = std::filesystem::path(_options.DataFolder) / "data/Backend", .From = _options.From.value()})
        .Load(_host.Backend().Learner().Id);
}

void Sitting::HoldBackendTrouble(bool isHeld) {
    if (_trouble) _trouble->Hold(isHeld);
}

void Sitting::OnCall(const Json& call) {
    if (call["call"].Text() != "onTrackEvent") _diary.Write("call  " + call["call"].Text() + ' ' + call["arguments"].Print());
    if (call["call"].Text() == "onEngioWillEnterActivity") _hasLaunchMetTrouble = false;
    const Json& message = call["arguments"].At(0);
    if (message["type"].Text() != "EngioActivityMessage.Aborted") return;
    // The set keeps every aborted id for the whole sitting, so a repeated one is wrong even while
    // the backend is in trouble.
    if (!_abortedLaunches.insert(message["payload"]["startupId"].Text()).second)
        _wrongCall = "One launch was aborted twice";
    else if (!_provocations.IsRecent(Provocation::Backend, Now()))
        _wrongCall = "The world gave up, though the backend was well: " + message.Print();
}

// The order matters: the time is set before anything is written, and the watchers note their
// trouble before the errors are judged. An error logged in the first troubled frame is thus
// already explained.
void Sitting::Watch() {
    _diary.SetTime(Now());
    _deeds.Follow(_host.GetEngine());
    WatchBackend();
    WatchMicrophone();
    if (!_wrongCall.empty()) throw Finding(_wrongCall);
    for (const LogRecord& error : _diary.TakeErrors())
        if (!_provocations.Explain(error.Message, Now())) throw Finding("Logged: " + error.Message + '\n' + error.StackTrace);
    if (const auto fault = _picture.FindFault(); !fault.empty()) throw Finding(fault);
}

void Sitting::WatchBackend() {
    if (!_trouble) return;
    if (const auto mood = _trouble->Advance(Now())) {
        _diary.Write("mood  " + WriteRecord(*mood, Dialect::Authored));
        _host.Backend().Local()->SetMood(*mood);
    }
    // Stands before the return so that the note is renewed for the rest of the launch, even when
    // the backend is well again. The plain Backend note lapses 45 seconds after the trouble.
    if (_hasLaunchMetTrouble) _provocations.Note(Provocation::BackendInThisLaunch, Now());
    if (!_trouble->IsTroubled()) return;
    _provocations.Note(Provocation::Backend, Now());
    _hasLaunchMetTrouble = true;
}

void Sitting::WatchMicrophone() {
    if (_isMicrophoneTroubled) _provocations.Note(Provocation::Microphone, Now());
    if (_host.App().IsIdle() && _host.App().IsRecording()) throw Finding("The microphone is open after the world has ended");
}
