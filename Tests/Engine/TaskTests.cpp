/*
 * Ends an object's life and drops the last pointer to it while its coroutine still waits, then
 * checks that the task gets done regardless.
 */
#include "Tasks/Task.h"

#include <gtest/gtest.h>

namespace {

struct Greeter : Living {
    Task<int> Count(int frames) {
        for (int i = 0; i < frames; ++i) co_await NextFrame{};
        co_return 42;
    }
};

TEST(Task, OutlivesTheEndOfItsObject) {
    Loop loop;
    auto life = Life::New();
    auto count = life->Make<Greeter>().Count(2);
    life->End();
    life.reset();
    for (int i = 0; i < 3; ++i) loop.Step();
    EXPECT_TRUE(count.IsDone());
}

}  // namespace
