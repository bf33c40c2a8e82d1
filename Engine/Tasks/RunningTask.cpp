/*
 * Registers a new task with the loop of its first held object, or else with the current loop, and
 * aborts if there is neither.
 */
#include "Tasks/RunningTask.h"

#include "Loop/Loop.h"

#include <cstdio>
#include <cstdlib>

void RunningTask::Begin(std::coroutine_handle<> frame, std::span<const Hold> held) {
    Frame = frame;
    Held = held;
    Owner = held.empty() ? nullptr : held.front().OwnLoop();
    if (!Owner) Owner = Loop::Current();
    if (!Owner) {
        std::fputs("Task: started without a Loop\n", stderr);
        std::abort();
    }
    Owner->Add(*this);
}
