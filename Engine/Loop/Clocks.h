#pragma once
#include <chrono>
#include <cstdint>

enum class Clock { Game, Unscaled, Real };

// The time of the present frame. Nothing else reads the system's clock, so that tests and replays decide what time it is.
class Clocks {
public:
    using Date = std::chrono::system_clock::time_point;

    // Seconds of game time in one step of Phase::Fixed.
    static constexpr double FixedStep = 0.02;

    double Game() const { return _game; }          // stands still at TimeScale 0
    double Unscaled() const { return _unscaled; }  // leaves out the time when the application was paused
    double Real() const { return _real; }
    double At(Clock clock) const { return clock == Clock::Game ? _game : clock == Clock::Unscaled ? _unscaled : _real; }
    Date Now() const { return _start + std::chrono::duration_cast<Date::duration>(std::chrono::duration<double>(_real)); }

    float Delta() const { return _delta; }
    float UnscaledDelta() const { return _unscaledDelta; }  // not limited to LongestFrame
    // How far game time is past the last fixed step, from 0 to 1: for interpolating between two steps.
    float FixedFraction() const { return static_cast<float>(_sinceFixedStep / FixedStep); }
    std::uint32_t FrameNumber() const { return _frame; }

    // Sums of frame lengths miss round numbers by a hair, which must not cost a wait another frame.
    static bool HasReached(double due, double time) { return time >= due - 1e-6; }

    // Begins the next frame. Paused time passes on the real clock only.
    void Advance(double seconds, double pausedSeconds = 0);
    // Uses up one fixed step, if one is due.
    bool TakeFixedStep();
    void SetNow(Date now);

    float TimeScale = 1;
    // After a hitch the game clock advances by no more than this, so that nothing jumps. The other clocks have no limit.
    double LongestFrame = 0.25;
    int TargetFrameRate = 60;

private:
    double _game = 0, _unscaled = 0, _real = 0, _sinceFixedStep = 0;
    float _delta = 0, _unscaledDelta = 0;
    std::uint32_t _frame = 0;
    Date _start = std::chrono::system_clock::now();
};
