#pragma once
#include "Maths/Random.h"
#include "Server/BackendMood.h"

#include <optional>

// For half of the seeds, the backend is now and then slow, answers 429, 500 or 503, or cuts connections. For the others, the
// learner is at the end of a weak line: each answer takes three seconds, every few of them is a 429 or a 500 in turn, and the
// line is cut at any time.
class BackendTrouble {
public:
    explicit BackendTrouble(std::uint64_t seed) : _random(seed), _isLineWeak(_random.Below(2) == 0) {}

    // The mood that the backend takes at this time, if it changes.
    std::optional<BackendMood> Advance(double now);
    // Well from now on, until it is let loose again.
    void Hold(bool isHeld) { _isHeld = isHeld; }
    bool IsTroubled() const { return _isTroubled; }

private:
    BackendMood DrawTrouble();
    BackendMood DrawWeakLine(double now);

    Random _random;
    const bool _isLineWeak;
    double _changesAt = 0;
    int _changes = 0;  // of the weak line
    bool _isTroubled = false, _isHeld = false;
};
