/*
 * Checks shared helpers: steps that run once for several waiters, subscriptions that end together,
 * JSON objects and dictionaries that keep their content, one-shot listeners and quality switching.
 * The fixture gives its tests a loop, an owner for subscriptions and a log to assert on.
 * Coroutines here wait for a frame, so a test starts them, looks at the state in between, and
 * calls loop.Step() to let them go on.
 */
#include "Common/CapturingSubscriber.h"
#include "Common/DynamicJsonObject.h"
#include "Common/EngioEventExtensions.h"
#include "Common/QualityLevelSwitcher.h"
#include "Common/SerializedDictionary.h"
#include "Common/UniqueTaskora.h"
#include "Loop/Loop.h"
#include "Runtime/QualityLevels.h"
#include "Support/ExpectedFailures.h"
#include "Support/KeptLog.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct Owner : Living {};

struct CommonTest : testing::Test {
    Loop loop;
    Owner owner;
    KeptLog log;
};

TEST_F(CommonTest, AStepRunsOnceForAllWhoAskForIt) {
    UniqueTaskora::Pointer step;
    int runs = 0;
    std::string order;
    const auto ask = [&](this auto, std::string name) -> Task<> {
        // The inner lambda is a temporary that is gone before its coroutine resumes. Taking itself
        // by value (this auto) copies its captures into the coroutine frame, so runs can still be
        // reached after the wait.
        const auto wrapper = co_await UniqueTaskora::RunOnce(step, [&runs](this auto) -> Task<> {
            ++runs;
            co_await NextFrame(Uncancellable);
        });
        EXPECT_EQ(wrapper, step);
        order += name;
    };
    const auto first = ask("a");
    // ask("a") has already run up to its wait, so step is set and can be listened to. Waiters and
    // listeners go on in the order they came: a, b, then c.
    step->OnCompleted(owner, [&](const auto& wrapper) {
        EXPECT_EQ(wrapper->State(), TaskState::Completed);
        order += "b";
    });
    const auto second = ask("c");
    EXPECT_EQ(step->State(), TaskState::Running);
    EXPECT_EQ(order, "");
    loop.Step();
    // The step is complete by now, so d and e are appended at once, without another frame, and the
    // body isn't run again.
    const auto late = ask("d");
    step->OnCompleted(owner, [&](const auto&) { order += "e"; });
    EXPECT_EQ(order, "abcde");
    EXPECT_EQ(runs, 1);
}

TEST_F(CommonTest, AStepThatFailsIsLoggedAndOneThatIsCancelledIsNot) {
    UniqueTaskora::Pointer failing, refused, cancelled;
    CancelSource cancel;
    const Task<> waits[] = {
        ToTaskora(UniqueTaskora::RunOnce(failing,
                                         [](this auto) -> Task<> {
                                             co_await NextFrame(Uncancellable);
                                             throw std::runtime_error("stuck");
                                         })),
        ToTaskora(UniqueTaskora::RunOnce(refused, []() -> Task<> { throw std::runtime_error("refused"); })),
        ToTaskora(UniqueTaskora::RunOnce(
            cancelled, [](this auto, CancelToken token) -> Task<> { co_await NextFrame{token}; }, cancel)),
    };
    cancel.Cancel();
    loop.Step();
    // Whoever waits sees a plain end: neither the two exceptions nor the cancellation pass from
    // the step to the waiting task.
    for (const auto& wait : waits) EXPECT_TRUE(wait.IsDone() && !wait.HasFailed() && !wait.IsCancelled());
    // "refused" throws before any wait, so it is logged while the array is still being filled;
    // "stuck" throws only in loop.Step(). That gives this order, and the cancelled step adds no
    // entry.
    EXPECT_THAT(log.Messages(LogLevel::Exception), ElementsAre("refused", "stuck"));
}

TEST_F(CommonTest, WhoeverAwaitsAStepGoesOnThoughAListenerFails) {
    ExpectedFailures failures;
    UniqueTaskora::Pointer variable;
    const auto step = UniqueTaskora::RunOnce(variable, [](this auto) -> Task<> { co_await NextFrame(Uncancellable); });
    const auto fail = [](const auto&) { throw std::runtime_error("no"); };
    step->OnCompleted(owner, fail);
    const auto wait = ToTaskora(step);
    loop.Step();
    EXPECT_TRUE(wait.IsDone());
    step->OnCompleted(owner, fail);
    // One failure comes from the listener called in loop.Step(), the other from the one added
    // after completion, which is called at once. Both are collected here instead of reaching the
    // code that completes the step or subscribes.
    EXPECT_EQ(failures.Take().size(), 2u);
}

TEST_F(CommonTest, ACapturingSubscriberEndsAllItsSubscriptions) {
    MessageChannel<int> channel;
    CapturingSubscriber<int> capturing(channel);
    int sum = 0;
    const auto add = [&](int number) { sum += number; };
    capturing.Subscribe(owner, add).Dispose();
    capturing.Subscribe(owner, add);
    capturing.Subscribe(owner, add, [](int number) { return number > 5; });
    channel.Publish(1);
    channel.Publish(10);
    capturing.Dispose();
    channel.Publish(100);
    // 1 reaches only the listener without a filter, 10 reaches both, and 100 comes after Dispose:
    // 1 + 10 + 10 = 21. The subscription that was disposed on its own adds nothing.
    EXPECT_EQ(sum, 21);
    EXPECT_THROW(capturing.Subscribe(owner, add), ObjectDisposed);
}

TEST(DynamicJsonObject, KeepsEveryMember) {
    auto object = ReadRecord<DynamicJsonObject>(R"({"id":7,"tags":["a"],"none":null})");
    EXPECT_EQ(object.GetValue<std::vector<std::string>>("tags"), std::vector<std::string>{"a"});
    // A missing member reads as the default of the type asked for, while one that is null still
    // counts as present.
    EXPECT_EQ(object.GetValue<int>("missing"), 0);
    EXPECT_TRUE(object.HasProperty("none"));
    object.Set("id", 8);
    object.Set("new", true);
    // A replaced member keeps its place and a new one goes to the end.
    EXPECT_EQ(WriteRecord(object), R"({"id":8,"tags":["a"],"none":null,"new":true})");
}

TEST(SerializedDictionary, OfTwoEntriesWithOneKeyTheLaterCounts) {
    using Dictionary = SerializedDictionary<std::string, int>;
    // The authored dialect reads the list as m_Entries; written without a dialect, it is called
    // entries.
    auto dictionary = ReadRecord<Dictionary>(
        R"({"m_Entries":[{"key":"a","value":1},{"key":"b","value":2},{"key":"a","value":3}]})", Dialect::Authored);
    EXPECT_EQ(dictionary.GetValueOrDefault("a"), 3);
    dictionary.SetValue("a", 4);
    dictionary.SetValue("c", 5);
    EXPECT_EQ(dictionary.GetValueOrDefault("a"), 4);
    EXPECT_EQ(dictionary.GetValueOrDefault("d", 9), 9);
    const auto keys = dictionary.Keys();
    EXPECT_EQ(std::vector(keys.begin(), keys.end()), (std::vector<std::string>{"a", "b", "c"}));
    // Setting "a" changes the later entry, the one that lookups use, from 3 to 4. The earlier one
    // stays at 1 and is written back too, though Keys() names "a" only once.
    EXPECT_EQ(WriteRecord(dictionary), R"({"entries":[{"key":"a","value":1},{"key":"b","value":2},{"key":"a","value":4},)"
                                       R"({"key":"c","value":5}]})");
}

// Its listener has gone by the time that the action raises the event again.
TEST_F(CommonTest, AOneShotListenerHearsOnce) {
    Event<int> event;
    std::vector<int> heard;
    EngioEventExtensions::AddOneShot(event, owner, [&](int value) {
        heard.push_back(value);
        // Were the listener still registered, this would raise 2, 3 and so on without end.
        event.Raise(value + 1);
    });
    event.Raise(1);
    event.Raise(5);
    EXPECT_THAT(heard, ElementsAre(1));
    EXPECT_FALSE(event.HasListeners());
}

TEST_F(CommonTest, QualityLevelsAreSwitchedByNameAndBack) {
    QualityLevels levels({{.Name = "Low"}, {.Name = "High"}});
    // The two named levels have the indices 0 and 1, so 2 has no name and the messages show it as
    // a number.
    levels.Set(2);
    QualityLevelSwitcher switcher(levels);
    switcher.Apply("Medium");
    switcher.Apply("High");
    switcher.Apply("High");
    EXPECT_EQ(levels.Current(), 1);
    switcher.Dispose();
    // Dispose returns to the level that was set before the switcher changed it. The second Apply
    // of "High" changed nothing and so logged nothing.
    EXPECT_EQ(levels.Current(), 2);
    EXPECT_THAT(log.Messages(LogLevel::Error), ElementsAre("Quality level 'Medium' not found; keeping '2'"));
    EXPECT_THAT(log.Messages(LogLevel::Info), ElementsAre("Quality level set to High", "Quality level set to 2"));
}

}  // namespace
