#pragma once
#include "Play/Look.h"

#include <stdexcept>

// Something that must not happen to a learner.
struct Finding : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// The device in a learner's hands, and their only way to the world: looks, and the lines of docs/playing.md.
class Device {
public:
    virtual ~Device() = default;

    virtual Look See() = 0;
    // False if the line couldn't be played in its time.
    virtual bool Play(const Json::Object& line) = 0;
    virtual double Now() const = 0;  // seconds of game time

    bool Tap(const Look::Thing& thing) { return Play({{"tap", thing.Id}, {"within", thing.At ? 1 : 8}}); }
    void Wait(double seconds) { Play({{"wait", seconds}}); }
};
