// A task that doesn't wait takes at most two allocations; publishing a message takes none.
#include "CountAllocations.h"
#include "Goals.h"
#include "Loop/Loop.h"
#include "Messaging/MessageChannel.h"
#include "Tasks/Task.h"

struct Counter : Living {
    Task<int> Next() { co_return ++Count; }
    int Count = 0;
};

template <class Function>
long AllocationsOf(Function function) {
    // The first call isn't counted. What is set up once and then kept for reuse is in place before
    // the count begins, so the second call shows what a repeated call costs.
    function();
    const long before = allocations;
    function();
    return allocations - before;
}

int main() {
    Loop loop;
    const auto counter = MakeAlone<Counter>();
    MessageChannel<int> channel;
    // One message has all eight of these handlers to reach, and the goal of 0 covers them
    // together.
    for (int i = 0; i < 8; ++i) channel.Subscribe(*counter, [&](int number) { counter->Count += number; });

    Goals goals;
    goals.AtMost("allocations of a task", AllocationsOf([&] { counter->Next().Forget(); }), 2);
    goals.AtMost("allocations of a message", AllocationsOf([&] { channel.Publish(1); }), 0);
    return goals.ExitCode();
}
