#pragma once
#include "Loop/Clocks.h"

#include <limits>

// Gems picked up in quick succession chime one step higher each time.
class IGemCollectStreak {
public:
    virtual ~IGemCollectStreak() = default;
    // From 0 to the last step, which then repeats. A longer pause begins again at 0.
    virtual int NextStep(int stepCount, float resetSeconds) = 0;
};

class GemCollectStreak final : public IGemCollectStreak {
public:
    explicit GemCollectStreak(const Clocks& clocks) : _clocks(clocks) {}

    int NextStep(int stepCount, float resetSeconds) override { return NextStep(stepCount, resetSeconds, _clocks.Game()); }
    int NextStep(int stepCount, float resetSeconds, double now) {
        if (now - _lastCollectTime > resetSeconds) _step = -1;
        _lastCollectTime = now;
        if (_step < stepCount - 1) ++_step;
        return _step;
    }

private:
    const Clocks& _clocks;
    double _lastCollectTime = -std::numeric_limits<double>::infinity();  // the first gem continues no streak
    int _step = -1;
};
