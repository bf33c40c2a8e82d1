/*
 * Steps a loop by hand and checks the order in which hooks, posted jobs, waits and pool results
 * run. Most tests append to one shared string, so its text is the order of events. Mark adds a
 * hook that writes there, and After starts a task that writes once its wait is over. Other tests
 * cover the loop's clocks, its handling of failures, worker threads whose results come back
 * through it, and several loops at once.
 */
#include "Loop/Loop.h"
#include "Loop/ThreadPool.h"
#include "Support/ExpectedFailures.h"
#include "Tasks/Task.h"

#include <atomic>
#include <cmath>
#include <limits>
#include <string>

#include <gtest/gtest-spi.h>
#include <gtest/gtest.h>

namespace {

struct Owner : Living {};

struct LoopTest : testing::Test {
    Loop loop;
    Owner owner;
    std::string order;

    // The place sorts hooks within one phase. Those with equal places run in the order they were
    // added, as l0 and l0' show.
    void Mark(Phase phase, std::string text, int place = 0) {
        loop.On(phase, owner, [this, text] { order += text; }, place);
    }
    template <class Wait, class... Arguments>
    Task<> After(std::string text, Arguments... arguments) {
        // The explicit object parameter is taken by value, so the closure with its text and
        // arguments moves into the coroutine's frame. With an ordinary lambda the captures would
        // die with the temporary at the end of this statement, before the wait resumes.
        return [this, text, arguments...](this auto) -> Task<> {
            co_await Wait(arguments...);
            order += text;
        }();
    }
};

TEST_F(LoopTest, RunsPhasesInOrderAndHooksByTheirOrder) {
    Mark(Phase::EndOfFrame, "e");
    Mark(Phase::LateUpdate, "l1", 1000);
    Mark(Phase::LateUpdate, "l0");
    Mark(Phase::LateUpdate, "l0'");
    Mark(Phase::Input, "i");
    loop.Post([this] { order += "p"; });
    Mark(Phase::Events, "v");
    loop.Step();
    EXPECT_EQ(order, "ipvl0l0'l1e");
}

TEST_F(LoopTest, AWaitForTheNextFrameLastsAWholeFrame) {
    // The second task only fills its place until the hook replaces it during the first frame. Its
    // empty text leaves no mark.
    Task<> waits[2] = {After<NextFrame>("outside ", Uncancellable), After<NextFrame>("", Uncancellable)};
    loop.On(Phase::Update, owner, [&] {
        if (loop.Time().FrameNumber() == 1)
            waits[1] = After<NextFrame>("update ", Uncancellable);  // before the phase in which it resumes
    });
    loop.Step();
    EXPECT_EQ(order, "outside ");
    loop.Step();
    EXPECT_EQ(order, "outside update ");
}

TEST_F(LoopTest, AWaitForAPhaseEndsInThisFrameIfThatIsStillToCome) {
    Task<> waits[2] = {After<AtPhase>("", Phase::Input, Uncancellable), After<AtPhase>("", Phase::Input, Uncancellable)};
    loop.On(Phase::Update, owner, [&] {
        if (loop.Time().FrameNumber() != 1) return;
        // At Update the end of the frame is still ahead, so this wait ends in the same step.
        // BeforeUpdate has already passed and comes round only in the next one.
        waits[0] = After<AtPhase>("end ", Phase::EndOfFrame, Uncancellable);
        waits[1] = After<AtPhase>("before ", Phase::BeforeUpdate, Uncancellable);
    });
    loop.Step();
    EXPECT_EQ(order, "end ");
    loop.Step();
    EXPECT_EQ(order, "end before ");
}

TEST_F(LoopTest, DelaysFollowTheirClock) {
    loop.Time().TimeScale = 0.5f;
    const Task<> waits[] = {After<Delay>("game ", 1.0, Uncancellable),
                            After<Delay>("unscaled ", 1.0, Uncancellable, Clock::Unscaled)};
    for (int i = 0; i < 59; ++i) loop.Step();
    EXPECT_EQ(order, "");
    loop.Step();  // sixty sixtieths aren't quite one
    EXPECT_EQ(order, "unscaled ");
    // At half speed game time needs 120 steps of a sixtieth for one second, and 60 have gone by.
    for (int i = 0; i < 60; ++i) loop.Step();
    EXPECT_EQ(order, "unscaled game ");
}

TEST_F(LoopTest, AFrameHasALengthThatTimeCanHave) {
    constexpr double day = 24 * 60 * 60, endless = std::numeric_limits<double>::infinity();
    // Negative, infinite and undefined lengths count as zero, and finite ones beyond a day are cut
    // to 86400 seconds.
    const std::pair<double, double> cases[] = {{0.5, 0.5},        {0, 0},     {-0.005, 0}, {-endless, 0}, {endless, 0},
                                               {std::nan(""), 0}, {1e9, day}, {1e30, day}};
    for (const auto& [given, counted] : cases) {
        const double before = loop.Time().Unscaled();
        loop.Step(given);
        EXPECT_DOUBLE_EQ(loop.Time().Unscaled() - before, counted) << given;
    }
}

TEST_F(LoopTest, AConditionsWaiterResumesBeforeTheNextConditionIsTested) {
    bool isFree = true;
    const auto take = [&] {
        return [&isFree, this](this auto) -> Task<> {
            co_await WaitUntil([&isFree] { return isFree; }, Uncancellable);
            // Must take effect before the second waiter's condition is tested. If both conditions
            // were tested first, both tasks would take the same free slot in one step.
            isFree = false;
            order += "taken ";
        }();
    };
    const Task<> waits[] = {take(), take()};
    loop.Step();
    EXPECT_EQ(order, "taken ");
    isFree = true;
    loop.Step();
    EXPECT_EQ(order, "taken taken ");
}

TEST_F(LoopTest, ACancelledWaitEndsInTheNextStepAndNotInsideCancel) {
    CancelSource cancel;
    // The task holds a copy of the source, and cancelling the original still reaches it.
    const auto wait = [cancel](this auto) -> Task<> { co_await Delay(100, cancel); }();
    loop.Step();
    cancel.Cancel();
    EXPECT_FALSE(wait.IsDone());
    loop.Step();
    EXPECT_TRUE(wait.IsCancelled());
}

TEST_F(LoopTest, AHookEndsWithItsOwnerAndAFailingOneStopsNobody) {
    ExpectedFailures failures;
    loop.On(Phase::Update, owner, [] { throw std::runtime_error("no"); });
    loop.On(Phase::Update, owner, [] { throw Cancelled(); });  // no failure
    {
        const Owner brief;
        loop.On(Phase::Update, brief, [this] { order += "brief "; });
        loop.Step();
    }
    const auto ended = MakeAlone<Owner>();
    ended->GetLife()->End();
    // The owner has ended before the hook is added, so the hook never runs.
    loop.On(Phase::Update, *ended, [this] { order += "ended "; });
    loop.Step();
    EXPECT_EQ(order, "brief ");
    // One from each of the two steps. The hook that throws Cancelled ran in both as well and isn't
    // counted.
    EXPECT_EQ(failures.Take().size(), 2u);
}

TEST_F(LoopTest, AFailingEntryLosesNoOtherWait) {
    struct Failing : LoopEntry {
        void Resume() override { throw std::runtime_error("no"); }
    } failing;
    ExpectedFailures failures;
    // Added before the wait, so the failing entry is already there when the wait has to resume.
    loop.Add(failing, Phase::Routines);
    const auto wait = After<NextFrame>("resumed", Uncancellable);
    loop.Step();
    EXPECT_EQ(order, "resumed");
    EXPECT_EQ(failures.Take().size(), 1u);
}

TEST(LoopEnd, WhatWasPostedMayPostWhenItIsDropped) {
    struct Poster {
        ~Poster() {
            Target.Post([] {});
        }
        Loop& Target;
    };
    Loop loop;
    // The loop is never stepped, so its destructor drops this job. That destroys the Poster, which
    // posts again while the loop is being taken down. The shared pointer keeps it to one Poster,
    // however the callable is copied.
    loop.Post([poster = std::make_shared<Poster>(loop)] {});
}

TEST_F(LoopTest, PausedTimeIsInNoFrame) {
    loop.StepInRealTime();
    loop.Pause();
    std::this_thread::sleep_for(std::chrono::milliseconds(40));
    loop.Resume();
    loop.StepInRealTime();
    EXPECT_LT(loop.Time().UnscaledDelta(), 0.03f);
    // The pause counts in real time though it is missing from the frame's delta.
    EXPECT_GE(loop.Time().Real(), 0.04);
}

TEST_F(LoopTest, TheDateIsRightAfterTheDeviceHasSlept) {
    using namespace std::chrono;
    const std::pair<const char*, std::function<void()>> cases[] = {{"followed the clock", [&] { loop.StepInRealTime(); }},
                                                                   {"was resumed", [&] {
                                                                        loop.Pause();
                                                                        loop.Resume();
                                                                        // A plain step and not one in real time, so it is
                                                                        // Resume that has to correct the date.
                                                                        loop.Step();
                                                                    }}};
    for (const auto& [how, wake] : cases) {
        loop.Time().SetNow(system_clock::now() - 10h);  // the steady clock stood still meanwhile
        wake();
        EXPECT_LT(abs(system_clock::now() - loop.Time().Now()), 1min) << how;
    }
}

TEST_F(LoopTest, TwoLoopsLiveSideBySide) {
    auto other = std::make_unique<Loop>();
    const auto late = After<NextFrame>("other ", Uncancellable);  // begun on the newest loop
    // Only the newest loop holds the wait, so stepping the older one resumes nothing.
    loop.Step();
    EXPECT_EQ(order, "");
    other->Step();
    EXPECT_EQ(order, "other ");
    Loop third;
    other.reset();
    // Destroying a loop that is no longer the newest must leave the current one alone.
    EXPECT_EQ(Loop::Current(), &third);
}

TEST_F(LoopTest, PoolJobsReturnToTheLoopsThread) {
    ThreadPool pool(loop, 2);
    const auto here = std::this_thread::get_id();
    bool isBack = false;
    std::string failure;
    const auto task = [&](this auto) -> Task<> {
        const auto there = co_await pool.Run([] { return std::this_thread::get_id(); });
        // The job ran on another thread, but the code after co_await is back on the one that steps
        // the loop.
        isBack = there != here && std::this_thread::get_id() == here;
        try {
            co_await pool.Run([] { throw std::runtime_error("failed there"); });
        } catch (const std::exception& error) { failure = error.what(); }
    }();
    EXPECT_TRUE(loop.HasOutsideWork());
    while (!task.IsDone()) loop.StepInRealTime();
    EXPECT_TRUE(isBack);
    EXPECT_EQ(failure, "failed there");
    EXPECT_FALSE(loop.HasOutsideWork());
}

TEST_F(LoopTest, PoolJobsOfHighPriorityOvertakeThoseThatWait) {
    ThreadPool pool(loop, 1);
    std::atomic<bool> mayGoOn = false;
    // Holds the only worker until the rest are queued, so that priority decides their order and
    // not timing. It is of high priority itself and first in line, so none of them can get ahead
    // of it.
    pool.Run([&] { mayGoOn.wait(false); }, JobPriority::High).Forget();
    // Capitals come before 'a' in ASCII, so B and D get high priority. Jobs of equal priority keep
    // their order, which gives "BDac".
    for (const char name : std::string("aBcD"))
        pool.Run([this, name] { order += name; }, name < 'a' ? JobPriority::High : JobPriority::Normal).Forget();
    // Set before the notification, or the worker could wake, still read false and go on waiting.
    mayGoOn = true;
    mayGoOn.notify_one();
    while (loop.HasOutsideWork()) loop.StepInRealTime();
    EXPECT_EQ(order, "BDac");
}

static_assert(!std::constructible_from<Delay, double> && !std::constructible_from<NextFrame> &&
                  !std::constructible_from<AtPhase, Phase> && !std::constructible_from<WaitUntil, std::function<bool()>>,
              "every wait names its token");

TEST_F(LoopTest, AFailureWithoutAHandlerGoesToStandardErrorAndFailsTheTest) {
    loop.Post([] { throw std::runtime_error("no such folder"); });
    testing::internal::CaptureStderr();
    // No ExpectedFailures is alive here, so the failure counts against the test, and this macro
    // catches it.
    EXPECT_NONFATAL_FAILURE(loop.Step(), "no such folder");
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "Unobserved exception: no such folder\n");
}

TEST_F(LoopTest, AHitchMovesOnlyGameTimeByAQuarterSecond) {
    loop.Time().TimeScale = 2;
    loop.Step(3);
    // Game time takes at most 0.25 of the 3 seconds, then the scale doubles that to 0.5.
    EXPECT_EQ(loop.Time().Game(), 0.5);
    EXPECT_EQ(loop.Time().Delta(), 0.5f);
    EXPECT_EQ(loop.Time().UnscaledDelta(), 3);
    EXPECT_EQ(loop.Time().Real(), 3);
}

TEST_F(LoopTest, EveryFixedHookRunsOnceForEachFixedStep) {
    Mark(Phase::Fixed, "a");
    Mark(Phase::Fixed, "b");
    Mark(Phase::Navigation, "|");
    for (const double seconds : {0.01, 0.01, 0.05}) loop.Step(seconds);
    // The frames add up to 0.01, 0.02 and 0.07 seconds. With a fixed step of 0.02 that makes none,
    // one and two steps, and half a step is left over. Both hooks run within a step before the
    // next begins: "abab", not "aabb".
    EXPECT_EQ(order, "|ab|abab|");
    EXPECT_NEAR(loop.Time().FixedFraction(), 0.5f, 1e-4f);
}

}  // namespace
