/*
 * Advance moves the clocks by one frame, and the game time it adds also fills a store that
 * TakeFixedStep empties step by step.
 */
#include "Loop/Clocks.h"

#include <algorithm>

void Clocks::Advance(double seconds, double pausedSeconds) {
    ++_frame;
    const double gameSeconds = std::min(seconds, LongestFrame) * TimeScale;
    _game += gameSeconds;
    _sinceFixedStep += gameSeconds;
    _unscaled += seconds;
    _real += seconds + pausedSeconds;
    _delta = static_cast<float>(gameSeconds);
    _unscaledDelta = static_cast<float>(seconds);
}

bool Clocks::TakeFixedStep() {
    if (!HasReached(FixedStep, _sinceFixedStep)) return false;
    // HasReached lets a step begin a microsecond early, which would leave slightly less than 0.
    _sinceFixedStep = std::max(_sinceFixedStep - FixedStep, 0.0);
    return true;
}

void Clocks::SetNow(Date now) { _start += now - Now(); }
