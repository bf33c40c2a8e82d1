#pragma once
#include "Tasks/Living.h"

#include <coroutine>
#include <span>

class Loop;

// The loop's record of an unfinished task, so that it can destroy those that still wait when it ends.
struct RunningTask : Link {
    void Begin(std::coroutine_handle<> frame, std::span<const Hold> held);
    bool Holds(const Life* life) const {
        for (const auto& hold : Held)
            if (hold.Of() == life) return true;
        return false;
    }

    std::coroutine_handle<> Frame;
    Loop* Owner = nullptr;
    const char* Name = "";
    std::span<const Hold> Held;
};
