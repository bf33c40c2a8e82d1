/*
 * Turns lines into touches, speech, waits and host actions, and steps the host meanwhile. Play
 * queues a timed line; for an untimed one it launches if need be, sets the deadline and hands over
 * to PlayNow. Waits within a line come down to Step, which plays the queued lines that are due,
 * calls BeforeFrame and then runs one frame. Timed lines are thus played inside Step, so they must
 * not step themselves, and they leave the deadline and the count of old calls to the untimed line
 * around them.
 */
#include "Script/ScriptPlayer.h"

#include "Host/DesktopHost.h"
#include "Loop/Clocks.h"
#include "Server/LocalBackend.h"

#include <algorithm>
#include <array>

#include <fmt/format.h>

namespace {

constexpr double LongestLaunchSeconds = 60;
constexpr double LookingSeconds = 0.05;  // between two looks of a line that waits
constexpr double TapSeconds = 0.03, PressSeconds = 1, DragSeconds = 0.25;
constexpr float StillShare = 0.01f;    // of the screen: a thing that moves less between two looks can be hit
constexpr double PatienceSeconds = 2;  // before a thing that is in view, but covered, is dragged out from under its cover

// These set the conditions under which the activity starts, so Play must not launch before they
// are applied.
bool ComesBeforeLaunch(const InputLine& line) {
    using enum HostAction;
    return line.Backend || line.Host == Light || line.Host == Dark || line.Host == Online || line.Host == Offline ||
           line.Host == Maintenance;
}

// By the method's name, the event's name or the message's type.
bool IsCallOf(const Json& call, const std::string& word) {
    const Json& first = call["arguments"].At(0);
    // The three are alternatives: a pattern that fits the call's name, its first argument or that
    // argument's type is enough.
    return std::ranges::any_of(std::array{&call["call"], &first, &first["type"]},
                               [&](const Json* name) { return name->IsText() && MatchesPattern(name->Text(), word); });
}

}  // namespace

void ScriptPlayer::Play(const InputLine& line) {
    if (line.At) {
        _timed.emplace(*line.At, line);
        return;
    }
    if (!ComesBeforeLaunch(line)) Launch();
    // An action makes the calls so far old, so a later "until" waits for what the action causes.
    // Waiting, looking and taking pictures leave the mark alone: after a tap and a wait of 2
    // seconds, "until" still finds a call that came during the wait.
    if (!line.Until && !line.Gone && !line.Wait && !line.Look && !line.Picture) _oldCalls = _host.App().Calls().size();
    _within = line.Within;
    // Set after Launch, so the time spent loading isn't taken from the line's own limit.
    _deadline = _host.App().Now() + line.Within;
    PlayNow(line);
}

void ScriptPlayer::Launch() {
    // The flag is set before the wait, so a launch that failed isn't tried again by the next line.
    if (std::exchange(_hasLaunched, true)) return;
    _host.Do(HostAction::Start);
    const double limit = _host.App().Now() + LongestLaunchSeconds;
    while (_host.App().IsLoading()) {
        // With a window there is no limit here, as a person can close it.
        if (_host.IsHeadless() && _host.App().Now() > limit) throw std::runtime_error("No activity was entered within a minute");
        Step();
    }
}

void ScriptPlayer::Step() {
    const auto time = _host.App().ActivityTime();
    // The line leaves the queue before it is played, so one that throws isn't played again. Lines
    // with equal times keep the order in which they were added.
    while (time && !_timed.empty() && Clocks::HasReached(_timed.begin()->first, *time))
        PlayNow(_timed.extract(_timed.begin()).mapped());
    BeforeFrame();
    _host.Step();
}

void ScriptPlayer::PlayNow(const InputLine& line) {
    if (line.Tap || line.Press || line.Drag || line.Down || line.Move || line.Up || line.Choose) return PlayTouch(line);
    if (line.Say || line.Microphone) return PlaySpeech(line);
    if (line.Until) return PlayUntil(*line.Until);
    if (line.Gone) return WaitFor('"' + *line.Gone + "\" didn't go", [&] { return !_onlooker.IsThere(*line.Gone); });
    if (line.Wait) return Pass(*line.Wait);
    if (line.Picture) return _host.SavePicture(*line.Picture);
    if (line.Look) return _host.App().Print({{"look", Look()}});
    if (line.Backend) {
        if (!_host.Backend().Local()) throw LineFailed("the backend isn't the local one");
        return _host.Backend().Local()->SetMood(*line.Backend);
    }
    if (line.Key) _host.PressKey(*line.Key);
    if (line.Host) _host.Do(*line.Host);
    // Gives the key or action a frame to take effect. A timed line is already inside Step and
    // would call it recursively, and before the launch there is nothing to step for.
    if (!line.At && _hasLaunched) Step();
}

void ScriptPlayer::PlayTouch(const InputLine& line) {
    // For a timed line no time passes between the touches, since it is played within Step.
    const auto pass = [&](double seconds) {
        if (!line.At) Pass(seconds);
    };
    // Lives as long as the line, so a drag that ends in an exception is cancelled. A plain "down"
    // isn't such a gesture: its finger stays down for later "move" and "up" lines with the same
    // number.
    Hand hand(_host, line.Finger, pass);
    if (line.Tap) hand.Press(Aim(*line.Tap, hand), TapSeconds);
    if (line.Press) hand.Press(Aim(*line.Press, hand), line.Seconds.value_or(PressSeconds));
    if (line.Drag) PlayDrag(line, hand);
    if (line.Choose) PlayChoice(*line.Choose, hand);
    if (line.Down) hand.Down(Aim(*line.Down, hand));
    // A finger that is already down needn't be able to touch its target, so moving and lifting
    // only look for the place, without Aim's wait for stillness.
    if (line.Move) hand.Move(Locate(*line.Move));
    if (line.Up) hand.Up(Locate(*line.Up));
    pass(0);
}

// The place to drop something may appear only once the drag has begun.
void ScriptPlayer::PlayDrag(const InputLine& line, Hand& hand) {
    const Vector2 from = Aim(*line.Drag, hand);
    // If the target isn't there yet, the drag starts without a direction, and Hand moves upwards
    // to get past the dead zone. The target is then waited for while the finger is down.
    hand.BeginDrag(from, line.To->Place ? Locate(*line.To) : _onlooker.PlaceOf(line.To->Word).value_or(from));
    hand.FinishDrag(Locate(*line.To), line.Seconds.value_or(DragSeconds));
}

void ScriptPlayer::PlayChoice(const std::string& answer, Hand& hand) {
    std::optional<std::string> button;
    // The condition also acts: at each look it presses the continue button if that can be touched,
    // which carries the dialogue on until the answer is offered.
    WaitFor("the answer \"" + answer + "\" didn't come", [&] {
        if (const auto next = _onlooker.ApproachTo("dialogue-continue-button").Touch) hand.Press(*next, TapSeconds);
        return (button = _onlooker.FindAnswer(answer)).has_value();
    });
    hand.Press(Aim({*button, {}}, hand), TapSeconds);
}

void ScriptPlayer::PlayUntil(const std::string& word) {
    // Calls already compared aren't read again at the next look. A match moves the shared mark
    // just past itself: if the call at index 7 fits, _oldCalls becomes 8, so the same word in
    // another "until" needs a new call. A thing on screen satisfies the wait too, without moving
    // the mark.
    std::size_t next = _oldCalls;
    WaitFor('"' + word + "\" didn't come", [&] {
        while (next < _host.App().Calls().size()) {
            if (!IsCallOf(_host.App().Calls()[next++], word)) continue;
            _oldCalls = next;
            return true;
        }
        return _onlooker.IsThere(word);
    });
}

void ScriptPlayer::PlaySpeech(const InputLine& line) {
    // Asked anew each time, since the activity may leave the screen while frames pass.
    const auto activity = [this] { return _host.App().OnScreen(); };
    if (line.Say) {
        WaitFor("no recording began", [&] { return activity() && activity()->IsRecording(); });
        activity()->Hear(*line.Say);
        // An activity that has gone also ends this wait.
        return WaitFor("the words weren't heard", [&] { return !activity() || !activity()->IsHearing(); });
    }
    if (!activity() || !activity()->SetMicrophone(*line.Microphone))
        throw LineFailed("the activity on screen has no microphone that could be \"" + *line.Microphone + '"');
}

// Waits until the thing stands still and would get the touch, and drags it into view if need be.
Vector2 ScriptPlayer::Aim(const InputTarget& target, Hand& hand) {
    if (target.Place) return ToPixels(*target.Place);
    std::optional<Vector2> place;
    double lastMoved = _host.App().Now();
    WaitFor('"' + target.Word + "\" couldn't be touched", [&] {
        const auto [touch, closer, isInView] = _onlooker.ApproachTo(target.Word);
        // One look is never enough: the place must be found twice in a row, a short wait apart,
        // and have moved less than the threshold. On a screen of 1200 by 1600 pixels the diagonal
        // is 2000, so that is 20 pixels.
        const auto before = std::exchange(place, touch);
        if (touch) return before && Distance(*before, *touch) < StillShare * glm::length(_host.Pixels());
        // A thing out of view is dragged closer at once. One that is in view but covered gets 2
        // seconds to come free, counted from the start or the last drag. After a drag the place
        // must be found twice again.
        if (closer && (!isInView || _host.App().Now() > lastMoved + PatienceSeconds)) {
            hand.BeginDrag(closer->From, closer->To);
            hand.FinishDrag(closer->To, DragSeconds);
            lastMoved = _host.App().Now();
        }
        return false;
    });
    return *place;
}

Vector2 ScriptPlayer::Locate(const InputTarget& target) {
    if (target.Place) return ToPixels(*target.Place);
    std::optional<Vector2> place;
    WaitFor('"' + target.Word + "\" didn't come into view", [&] { return (place = _onlooker.PlaceOf(target.Word)).has_value(); });
    return *place;
}

// Fractions count y from the top and pixels from the bottom: on 800 by 600 pixels, (0.25, 0.25)
// becomes (200, 450).
Vector2 ScriptPlayer::ToPixels(Vector2 place) const { return Vector2(place.x, 1 - place.y) * _host.Pixels(); }

void ScriptPlayer::Pass(double seconds) {
    const double end = _host.App().Now() + seconds;
    // Steps before it checks, so zero seconds still give one frame, which Hand needs between its
    // touches.
    do Step();
    while (!Clocks::HasReached(end, _host.App().Now()));
}

void ScriptPlayer::WaitFor(const std::string& failure, const std::function<bool()>& condition) {
    // The condition comes before the deadline, so something that already holds succeeds even with
    // a limit of zero. The deadline is shared by all waits of a line, such as those for both ends
    // of a drag.
    while (!condition()) {
        if (_host.App().Now() > _deadline) throw LineFailed(fmt::format("{} within {} s", failure, _within));
        Pass(LookingSeconds);
    }
}
