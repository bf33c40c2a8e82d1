// A task that doesn't wait takes at most two allocations; publishing a message takes none.
#include "CountAllocations.h"
#include "Loop/Loop.h"
#include "Messaging/MessageChannel.h"
#include "Tasks/Task.h"

#include <fmt/core.h>

struct Counter : Living {
    Task<int> Next() { co_return ++Count; }
    int Count = 0;
};

template <class Function>
bool Check(const char* what, long limit, Function function) {
    function();
    const long before = allocations;
    function();
    const long taken = allocations - before;
    fmt::print("{}: {} allocations, at most {}\n", what, taken, limit);
    return taken <= limit;
}

int main() {
    Loop loop;
    const auto counter = MakeAlone<Counter>();
    MessageChannel<int> channel;
    for (int i = 0; i < 8; ++i) channel.Subscribe(*counter, [&](int number) { counter->Count += number; });

    const bool areTasksLight = Check("a task", 2, [&] { counter->Next().Forget(); });
    const bool areMessagesLight = Check("a message", 0, [&] { channel.Publish(1); });
    return areTasksLight && areMessagesLight ? 0 : 1;
}
