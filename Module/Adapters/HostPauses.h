#pragma once
#include "Loop/Loop.h"

#include <mutex>
#include <utility>
#include <vector>

class AudioDevice;

// The host's pauses, which may begin and end on any thread. The module follows them on its own.
class HostPauses {
public:
    struct Change {
        bool IsPaused;
        Loop::Moment Since;
    };

    // Any thread. The sound follows at once, since no step may come after this. False if nothing has changed.
    bool Set(bool isPaused, AudioDevice& sound);
    bool IsPaused() const;
    std::vector<Change> TakeChanges();

private:
    mutable std::mutex _lock;
    bool _isPaused = false;
    std::vector<Change> _changes;
};
