/*
 * Checks tasks and what surrounds them: who resumes when, how failures and cancellations travel,
 * and how long the memory behind a coroutine lasts. Completing a source resumes its waiters within
 * that call, while cancelled waiters resume in the loop's next step, so many tests check once
 * before a step and once after it. Objects count their destruction in an outside number, which
 * tells the end of a life from the freeing of its memory.
 */
#include "Support/ExpectedFailures.h"
#include "Tasks/Finally.h"
#include "Tasks/Task.h"

#include <string>
#include <vector>

#include <gmock/gmock.h>

namespace {

// Count ignores cancellation and reads Result after its last wait, so it needs the worker's memory
// even after the worker's life has ended.
struct Worker : Living {
    explicit Worker(int* freed = nullptr) : Freed(freed) {}
    ~Worker() {
        if (Freed) ++*Freed;
    }
    Task<int> Count(int frames) {
        for (int i = 0; i < frames; ++i) co_await NextFrame(Uncancellable);
        co_return Result;
    }
    Task<> Await(Task<> task) { co_await task; }
    int* Freed;
    int Result = 42;
};

struct TaskTest : testing::Test {
    void Steps(int count) {
        for (int i = 0; i < count; ++i) loop.Step();
    }

    // Declared before the loop and so destroyed after it: failures that come up while the loop is
    // torn down still find it.
    ExpectedFailures unobserved;
    std::vector<std::string> log;
    Loop loop;
};

TEST_F(TaskTest, IsAwaitedLaterAndBySeveralInOrder) {
    auto worker = MakeAlone<Worker>();
    auto count = worker->Count(2);
    const auto wait = [&](std::string name) {
        // The "this auto" parameter copies the lambda into the coroutine. Without it the captures
        // would be gone with the temporary lambda at the end of this statement, while the task
        // still waits. The same form appears throughout these tests.
        return [count, name, this](this auto) -> Task<> { log.push_back(name + std::to_string(co_await count)); }();
    };
    const auto first = wait("a"), second = wait("b");
    Steps(2);
    const auto third = wait("c");  // finished: no wait at all
    EXPECT_EQ(log, (std::vector<std::string>{"a42", "b42", "c42"}));
}

TEST_F(TaskTest, KeepsItsObjectsMemoryPastTheEnd) {
    int freed = 0;
    auto worker = MakeAlone<Worker>(&freed);
    auto count = worker->Count(3);
    worker->GetLife()->End();
    worker.reset();
    // The task waits for three frames, so after two it still needs the worker, though nobody else
    // holds it.
    Steps(2);
    EXPECT_EQ(freed, 0);
    Steps(2);
    EXPECT_TRUE(count.IsDone());
    EXPECT_EQ(freed, 1);
}

// A plain method completes a source, the last task of its ended object leaves, and the method goes on.
struct Door : Living {
    explicit Door(int& freed) : Freed(freed) {}
    ~Door() { ++Freed; }
    Task<> WaitForOpening() { co_await Opened.Result(); }
    int Open() {
        Opened.Complete();
        // The source is already complete, so this task finishes within the call and, being the
        // last one, lets go of the door. Freeing the door right then would make the next line read
        // freed memory.
        WaitForOpening().Forget();
        return Width;
    }
    int& Freed;
    int Width = 7;
    Completion<> Opened;
};

TEST_F(TaskTest, NothingIsFreedInsideACall) {
    int freed = 0;
    auto door = MakeAlone<Door>(freed);
    door->WaitForOpening().Forget();
    // A plain pointer that holds nothing: from here on the door lasts through its waiting task
    // alone.
    auto* open = door.get();
    door->GetLife()->End();
    door.reset();
    Steps(1);
    EXPECT_EQ(open->Open(), 7);
    EXPECT_EQ(freed, 0);
    Steps(1);
    EXPECT_EQ(freed, 1);
}

TEST_F(TaskTest, ALongChainEndsWithoutAStack) {
    // Each link waits for the one before and adds 1. If every link resumed inside the previous
    // one's call, 100,000 of them would use up the stack; still, all have to be done without a
    // step.
    const auto next = [](this auto, Task<int> before) -> Task<int> { co_return co_await std::move(before) + 1; };
    Completion<int> first;
    auto last = first.Result();
    for (int i = 0; i < 100'000; ++i) last = next(std::move(last));
    first.Complete(0);
    ASSERT_TRUE(last.IsDone());
}

TEST_F(TaskTest, AWaiterCancelsTheNextWaiterOfTheSameResult) {
    Completion<> result;
    CancelSource second;
    std::string order;
    // Copies of a CancelSource share one state, so the Cancel in here reaches the wait of the
    // other coroutine.
    const auto waits = [task = result.Result(), second, &order](this auto) -> Task<> {
        co_await task;
        second.Cancel();
        order += "first ";
    }();
    const auto cancelled = [task = result.Result(), second, &order](this auto) -> Task<> {
        // Quietly turns a cancellation into an empty result, so the coroutine goes on and can
        // report it.
        order += co_await Quietly(task.Until(second)) ? "second" : "cancelled";
    }();
    result.Complete();
    // Both waits were ready when the result came, but the first waiter cancelled the second before
    // its turn. The cancellation counts, and it arrives one step later.
    EXPECT_EQ(order, "first ");
    Steps(1);
    EXPECT_EQ(order, "first cancelled");
}

TEST_F(TaskTest, OfAResultAndACancellationInOneFrameTheFirstCounts) {
    for (const bool resultFirst : {true, false}) {
        Completion<int> result;
        CancelSource cancel;
        int got = 0;
        const auto wait = [task = result.Result(), cancel, &got](this auto) -> Task<> {
            got = (co_await Quietly(task.Until(cancel))).value_or(-1);
        }();
        if (resultFirst) result.Complete(1);
        cancel.Cancel();
        // In the first round the source is already complete, so a second completion has to be
        // harmless. In the second round the result comes after the cancellation but before the
        // waiter resumes, and must not win: got is -1.
        result.Complete(1);
        Steps(1);
        EXPECT_EQ(got, resultFirst ? 1 : -1);
    }
}

TEST_F(TaskTest, ATokenEndsOnlyItsOwnWaitOfAnExpression) {
    Completion<int> first, second;
    CancelSource cancel;
    int sum = 0;
    const auto task = [a = first.Result(), b = second.Result(), cancel, &sum](this auto) -> Task<> {
        // The token covers the wait for a alone. By the time it is cancelled that wait has given
        // its 1, so the coroutine stays with b and ends with 1 + 2.
        sum = co_await a.Until(cancel) + co_await b;
    }();
    first.Complete(1);
    cancel.Cancel();
    Steps(1);
    EXPECT_FALSE(task.IsDone());
    second.Complete(2);
    EXPECT_EQ(sum, 3);
}

TEST_F(TaskTest, FailuresReachWhoAwaitsThemAndElseTheHook) {
    const auto fail = [](this auto, std::string why) -> Task<> {
        co_await NextFrame(Uncancellable);
        throw std::runtime_error(why);
    };
    {
        // Both fail while nobody waits. A failure is reported when the last handle goes without
        // anyone having awaited it, so inside this block the hook stays silent, and after it just
        // "never" turns up.
        auto late = fail("late"), never = fail("never");
        Steps(3);
        std::string heard;
        [late, &heard](this auto) -> Task<> {
            try {
                co_await late;
            } catch (const std::exception& error) { heard = error.what(); }
        }()
                                         .Forget();
        EXPECT_EQ(heard, "late");
        EXPECT_TRUE(unobserved.Take().empty());
    }
    EXPECT_EQ(unobserved.Take(), std::vector<std::string>{"never"});
    [](this auto) -> Task<> {
        co_await NextFrame(Uncancellable);
        // A task that ends by Cancelled hasn't failed, so the hook hears nothing.
        throw Cancelled();
    }()
                         .Forget();
    Steps(2);
    EXPECT_TRUE(unobserved.Take().empty());
}

TEST_F(TaskTest, AFailingCleanUpIsReportedAndChangesNothingElse) {
    Completion<> answer;
    [answer = answer.Result(), this](this auto) -> Task<> {
        const Finally outer([this] { log.push_back("outer"); });
        // Runs first, since locals are destroyed in reverse order, and throws while "no answer" is
        // already on its way out. An exception that escaped a destructor at that moment would
        // terminate the program, so it goes to the hook; the outer clean-up and the first failure
        // carry on.
        const Finally inner([] { throw std::runtime_error("stuck"); });
        co_await answer;
    }()
                                                       .Forget();
    answer.Fail(std::runtime_error("no answer"));
    EXPECT_EQ(log, std::vector<std::string>{"outer"});
    EXPECT_THAT(unobserved.Take(),
                testing::ElementsAre(testing::MatchesRegex("The clean-up .*TaskTest.* failed: stuck"), "no answer"));
}

TEST_F(TaskTest, ADroppedCompletionCancelsItsWaitersInTheNextStep) {
    auto result = std::make_unique<Completion<>>();
    const auto wait = [task = result->Result()](this auto) -> Task<> { co_await task; }();
    // Nobody can complete the result any more, so waiting on would be pointless; the cancellation
    // still waits for the next step.
    result.reset();
    EXPECT_FALSE(wait.IsDone());
    Steps(1);
    EXPECT_TRUE(wait.IsCancelled());
}

TEST_F(TaskTest, LaterResumesOutsideTheFinishingCall) {
    Completion<> result;
    // Without Later the coroutine would go on inside Complete, in the middle of the caller's work.
    const auto wait = [task = result.Result()](this auto) -> Task<> { co_await task.Later(Uncancellable); }();
    result.Complete();
    EXPECT_FALSE(wait.IsDone());
    Steps(1);
    EXPECT_TRUE(wait.IsDone());
}

TEST_F(TaskTest, CancellingRunsCallbacksAtOnceAndOnce) {
    CancelSource source;
    std::string order;
    // Created before the first callback, which has to capture it, but made to watch after it, so
    // that its turn would come second.
    auto second = std::make_unique<CancelCallback>();
    const CancelCallback first(source, [&] {
        order += "1";
        second.reset();
        // Cancelling from within a callback must not start the round again.
        source.Cancel();
    });
    second->Watch(source, [&] { order += "2"; });
    const CancelCallback third(source, [&] { order += "3"; });
    // Cancelled as soon as one of its sources is; the other one here stays untouched.
    const CancelSource linked{source, CancelSource()};
    source.Cancel();
    // The source is already cancelled, so this runs at once. The order is 1, then 3 because the
    // second was removed before its turn, then 4.
    const CancelCallback late(source, [&] { order += "4"; });
    EXPECT_EQ(order, "134");
    EXPECT_TRUE(linked.IsCancelled());
}

// Two that wait for each other, when the loop ends.
TEST(TaskEnd, DestroysWhatStillWaitsAndThenItsMemory) {
    struct Pair : Living {
        explicit Pair(int& freed) : Freed(freed) {}
        ~Pair() { ++Freed; }
        // The coroutine holds the other Pair as its argument and its own Pair as its object. The
        // two tasks thus keep both alive in a circle that just the end of the loop can break.
        Task<> WaitFor(std::shared_ptr<Pair> other) {
            co_await other->Done.Result();
            Done.Complete();
        }
        Completion<> Done;
        int& Freed;
    };
    int freed = 0;
    {
        Loop loop;
        // Destroyed before the loop, as they are declared after it, so at its end the tasks are
        // the last holders.
        auto a = MakeAlone<Pair>(freed), b = MakeAlone<Pair>(freed);
        a->WaitFor(b).Forget();
        b->WaitFor(a).Forget();
    }
    EXPECT_EQ(freed, 2);
}

TEST_F(TaskTest, LivesThatHoldOnlyEachOtherAreFreedOnceBothHaveEnded) {
    int freed = 0;
    auto scope = Life::New(), component = Life::New();
    auto& worker = scope->Make<Worker>(&freed);
    component->Make<Worker>(&freed);
    // A circle of shared ownership that counting alone would never free. It may be broken once
    // both lives have ended and no task runs on either.
    scope->Keep(component);
    component->Keep(scope);
    auto task = worker.Count(3);
    component->End();
    component.reset();
    Steps(1);
    EXPECT_EQ(freed, 0);
    scope->End();
    scope.reset();
    Steps(1);
    // Both lives have ended, but the task has one of its three frames left.
    EXPECT_EQ(freed, 0);
    Steps(2);
    EXPECT_EQ(freed, 2);
}

// The maker holds the helper, and a task on the helper holds the maker: neither may leak, and both last as long as the task.
TEST_F(TaskTest, AHelperInItsMakersFieldGoesWithTheMaker) {
    struct Maker : Worker {
        using Worker::Worker;
        void Make(int* freed) { Helper = MakeShared<Worker>(*this, freed); }
        std::shared_ptr<Worker> Helper;
    };
    int freed = 0;
    auto maker = MakeAlone<Maker>(&freed);
    maker->Make(&freed);
    const Ref<Worker> helper(*maker->Helper);
    const auto task = maker->Helper->Count(3);
    maker->GetLife()->End();
    // Ending the maker ends its helper too, although the helper's memory has to last for the
    // running task.
    EXPECT_FALSE(helper);
    maker.reset();
    Steps(2);
    EXPECT_EQ(freed, 0);
    Steps(1);
    EXPECT_TRUE(task.IsDone());
    EXPECT_EQ(freed, 2);
}

TEST_F(TaskTest, NamesATaskThatRunsHalfAMinuteAfterItsObjectEnded) {
    loop.OnOverdueTask = [this](const char* task) { log.push_back(task); };
    auto worker = MakeAlone<Worker>();
    worker->Count(1000).Forget();
    worker->GetLife()->End();
    // 29 seconds and then 0.5 stay below the half minute; the next step passes it. The step after
    // that shows that a task is named once and not again in each frame.
    loop.Step(29);
    loop.Time().Advance(0, 600);  // a pause doesn't count
    loop.Step(0.5);
    EXPECT_TRUE(log.empty());
    loop.Step(1);
    loop.Step(1);
    ASSERT_EQ(log.size(), 1u);
    EXPECT_NE(log[0].find("Worker::Count"), std::string::npos);
}

TEST_F(TaskTest, ARefIsEmptyOnceItsTargetHasEnded) {
    auto worker = MakeAlone<Worker>();
    const Ref<Worker> ref(*worker);
    EXPECT_EQ(ref.Lock(), worker);
    worker->GetLife()->End();
    // The worker's memory is still there, held by the local pointer. A Ref goes by the life and
    // not by the memory.
    EXPECT_FALSE(ref);
}

}  // namespace
