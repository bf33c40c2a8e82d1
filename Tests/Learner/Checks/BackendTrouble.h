#pragma once
#include "Maths/Random.h"
#include "Server/BackendMood.h"

#include <optional>

// Now and then makes the backend slow, lets it answer 429, 500 or 503, or has it cut connections.
class BackendTrouble {
public:
    explicit BackendTrouble(std::uint64_t seed) : _random(seed) {}

    // The mood that the backend takes at this time, if it changes.
    std::optional<BackendMood> Advance(double now);
    // Well from now on, until it is let loose again.
    void Hold(bool isHeld) { _isHeld = isHeld; }
    bool IsTroubled() const { return _isTroubled; }

private:
    BackendMood DrawTrouble();

    Random _random;
    double _changesAt = 0;
    bool _isTroubled = false, _isHeld = false;
};
