/*
 * Checks the helpers that combine tasks: waiting for all, for the first, with a time limit or
 * until a cancellation, and reading from a queue. After supplies tasks that finish or fail in a
 * known frame, so that a test can step to just before and just after it. The helpers end a wait
 * and not the tasks behind it.
 */
#include "Support/ExpectedFailures.h"
#include "Tasks/TaskQueue.h"
#include "Tasks/WhenAll.h"

#include <string>

#include <gtest/gtest.h>

namespace {

struct WhenAllTest : testing::Test {
    Loop loop;
    void Steps(int count) {
        for (int i = 0; i < count; ++i) loop.Step();
    }
    // A negative result asks for a failure in the frame in which the task would have finished.
    static Task<int> After(int frames, int result) {
        for (int i = 0; i < frames; ++i) co_await NextFrame(Uncancellable);
        if (result < 0) throw std::runtime_error("negative");
        co_return result;
    }
    static Task<> After(int frames) { co_await After(frames, 0); }
    // For tasks that have finished, since it takes no step itself: the coroutine then runs through
    // within the call. An empty text means success.
    static std::string FailureOf(Task<> task) {
        std::string text;
        [task, &text](this auto) -> Task<> {
            try {
                co_await task;
            } catch (const std::exception& error) { text = error.what(); }
        }()
                                        .Forget();
        return text;
    }
};

TEST_F(WhenAllTest, GathersResultsInTheOrderOfTheTasks) {
    std::vector<int> results;
    // The second task finishes two frames before the first, yet its 2 comes second.
    const auto all = [&](this auto) -> Task<> { results = co_await WhenAll(std::vector{After(3, 1), After(1, 2)}); }();
    Steps(2);
    EXPECT_FALSE(all.IsDone());
    Steps(1);
    EXPECT_EQ(results, (std::vector{1, 2}));
}

TEST_F(WhenAllTest, FailsAtOnceAndReportsTheSecondFailure) {
    ExpectedFailures failures;
    const auto fail = [](this auto, int frames) -> Task<> { co_await After(frames, -1); };
    const auto all = WhenAll({fail(1), After(100), fail(2)});
    Steps(1);
    EXPECT_EQ(FailureOf(all), "negative");
    EXPECT_EQ(failures.Take().size(), 0u);
    // The combined task failed in the first frame, so nobody is left to take the failure of
    // fail(2), and the hook gets it.
    Steps(1);
    EXPECT_EQ(failures.Take().size(), 1u);
}

TEST_F(WhenAllTest, TheFirstOfSeveralIsNamedByItsIndex) {
    std::size_t first = 9;
    // The tasks at 1 and 2 finish in the same frame, and the lower index wins. The 9 set before is
    // no valid index, so a wait that didn't end would show.
    [&](this auto) -> Task<> { first = co_await WhenAny({After(3), After(2), After(2)}); }().Forget();
    Steps(2);
    EXPECT_EQ(first, 1u);
}

TEST_F(WhenAllTest, ATimeoutLeavesTheTaskRunning) {
    const auto task = After(3);
    const auto wait = WithTimeout(task, 1.0 / 60);
    Steps(1);
    Steps(1);
    EXPECT_EQ(FailureOf(wait), "timed out");
    EXPECT_FALSE(task.IsDone());
    Steps(1);
    EXPECT_TRUE(task.IsDone());
    // A task that is already done beats even a limit of zero.
    EXPECT_EQ(FailureOf(WithTimeout(task, 0)), "");
}

TEST_F(WhenAllTest, WaitsUntilCancelled) {
    CancelSource source;
    const auto wait = UntilCancelled(source);
    source.CancelAfter(0.5);
    loop.Step(0.25);
    EXPECT_FALSE(source.IsCancelled());
    loop.Step(0.25);
    EXPECT_TRUE(source.IsCancelled());
    Steps(1);
    EXPECT_TRUE(wait.IsDone());
    // The cancellation is what this waits for, so the task ends normally and doesn't count as
    // cancelled.
    EXPECT_FALSE(wait.IsCancelled());
}

TEST_F(WhenAllTest, AQueueLosesNothingWhenItsReaderIsCancelled) {
    TaskQueue<int> queue;
    std::string read;
    const auto reader = [&read, queue](this auto, CancelToken token) -> Task<> {
        while (auto item = co_await queue.Next(token)) read += std::to_string(*item);
        // Reached when the closed queue gives an empty item. A cancelled reader leaves by an
        // exception, so the single "." comes from the second one.
        read += ".";
    };
    CancelSource cancel;
    queue.Push(1);
    const auto first = reader(cancel);
    queue.Push(2);
    cancel.Cancel();
    // Pushed while the first reader is cancelled but hasn't resumed yet. The item must not go to
    // that reader, or the 3 would be missing at the end.
    queue.Push(3);
    Steps(1);
    EXPECT_TRUE(first.IsCancelled());
    const auto second = reader({});
    queue.Push(4);
    queue.Close();
    EXPECT_EQ(read, "1234.");
    EXPECT_TRUE(second.IsDone());
}

}  // namespace
