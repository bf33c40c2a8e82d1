#pragma once
#include "Loop/Clocks.h"
#include "Maths/Numbers.h"

#include <optional>

// Measures real time. Reads 0 before it is started, and keeps its reading when it is stopped.
class Stopwatch {
public:
    explicit Stopwatch(const Clocks& clocks) : _clocks(clocks) {}

    void Restart() { _startedAt = _clocks.Real(); }
    void Stop() {
        _measured = Seconds();
        _startedAt.reset();
    }
    double Seconds() const { return _startedAt ? _clocks.Real() - *_startedAt : _measured; }
    int Milliseconds() const { return ToWhole(Seconds() * 1000); }

private:
    const Clocks& _clocks;
    std::optional<double> _startedAt;
    double _measured = 0;
};
