#include "Loop/Clocks.h"

void Clocks::Advance(double seconds, double pausedSeconds) {
    ++_frame;
    _game += seconds * TimeScale;
    _unscaled += seconds;
    _real += seconds + pausedSeconds;
    _delta = static_cast<float>(seconds * TimeScale);
    _unscaledDelta = static_cast<float>(seconds);
}

void Clocks::SetNow(Date now) { _start += now - Now(); }
