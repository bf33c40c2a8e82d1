#pragma once
#include "Look/Onlooker.h"
#include "Script/Hand.h"
#include "Script/InputLine.h"

#include <map>
#include <stdexcept>

// A line that couldn't be played.
struct LineFailed : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Plays the learner. It owns the loop: each call steps the host until its line is done.
class ScriptPlayer {
public:
    explicit ScriptPlayer(DesktopHost& host) : _host(host), _onlooker(host) {}

    // A line with a time is kept until it is due. The first other line starts the activity and waits until that is on screen
    // or has given up, unless it sets the scene for the launch: the backend's mood, the theme, the network.
    void Play(const InputLine& line);
    // Starts the activity, unless that has been done, and waits as above.
    void Launch();
    // One frame, with the lines that are due.
    void Step();

    bool HasLinesAhead() const { return !_timed.empty(); }
    Json Look() { return _onlooker.Look(); }

    // Called before each frame. It may throw to end whatever is being played.
    std::function<void()> BeforeFrame = [] {};

private:
    void PlayNow(const InputLine& line);
    void PlayTouch(const InputLine& line);
    void PlayDrag(const InputLine& line, Hand& hand);
    void PlayChoice(const std::string& answer, Hand& hand);
    void PlayUntil(const std::string& word);
    void PlaySpeech(const InputLine& line);

    Vector2 Aim(const InputTarget& target, Hand& hand);
    Vector2 Locate(const InputTarget& target);
    Vector2 ToPixels(Vector2 place) const;
    void Pass(double seconds);
    void WaitFor(const std::string& failure, const std::function<bool()>& condition);

    DesktopHost& _host;
    Onlooker _onlooker;
    std::multimap<double, InputLine> _timed;
    double _deadline = 0, _within = 0;  // of the line that is being played
    std::size_t _oldCalls = 0;          // how many of the module's calls "until" no longer counts
    bool _hasLaunched = false;
};
