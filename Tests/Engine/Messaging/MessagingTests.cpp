/*
 * Checks who hears a published value, in which order, and what becomes of a handler that throws.
 * Handlers write name, value and a space into one string, so its text is the order of calls; each
 * subscription is tied to an owner and ends with it. Failures are collected by ExpectedFailures,
 * whose Take also empties the list between the steps.
 */
#include "Loop/Loop.h"
#include "Messaging/BufferedStream.h"
#include "Support/ExpectedFailures.h"

#include <stdexcept>
#include <string>

#include <gtest/gtest.h>

namespace {

struct Listening : Living {};

struct MessagingTest : testing::Test {
    Listening owner;
    MessageChannel<int> channel;
    std::string heard;

    auto Hear(std::string name) {
        return [this, name](int value) { heard += name + std::to_string(value) + " "; };
    }
};

TEST_F(MessagingTest, CallsInOrderWhileSubscribersComeAndGo) {
    Subscription second;
    channel.Subscribe(owner, [&](int value) {
        heard += "a" + std::to_string(value) + " ";
        if (value != 1) return;
        second.Dispose();
        channel.Subscribe(owner, Hear("d"));
        channel.Publish(2);  // runs inside the first
    });
    second = channel.Subscribe(owner, Hear("b"));
    channel.Subscribe(owner, Hear("c"));
    channel.Publish(1);
    // Value 1 reaches a, which ends b, adds d and publishes 2 before returning. The nested round
    // goes to a, c and d; then the first goes on with c. d never hears 1, since it came while 1
    // was being handed out.
    EXPECT_EQ(heard, "a1 a2 c2 d2 c1 ");
}

TEST_F(MessagingTest, AFailureIsReportedAndEveryoneElseHears) {
    const Loop loop;
    ExpectedFailures failures;
    const std::vector<std::string> one{"A listener of Event<int> failed: no"};
    BufferedStream<int> stream(1);
    stream.Subscribe(owner, [](int) { throw std::runtime_error("no"); });
    EXPECT_EQ(failures.Take(), one) << "a first value";
    // Cancelled is no failure: neither the stored 1 nor the published 2 adds a report for it.
    stream.Subscribe(owner, [](int) { throw Cancelled(); });
    stream.Subscribe(owner, Hear(""));
    stream.Publish(2);
    EXPECT_EQ(failures.Take(), one) << "a published one";
    EXPECT_EQ(heard, "1 2 ");
}

TEST_F(MessagingTest, WhoeverAsksForItGetsTheFirstFailureAfterAllHaveHeard) {
    const Loop loop;
    ExpectedFailures failures;
    Event<int> event;
    event.Subscribe(owner, [](int) { throw std::invalid_argument("first"); });
    event.Subscribe(owner, [](int) { throw std::runtime_error("second"); });
    event.Subscribe(owner, Hear(""));
    EXPECT_THROW(event.RaiseOrThrow(1), std::invalid_argument);
    EXPECT_EQ(failures.Take().size(), 1u);
    EXPECT_EQ(heard, "1 ");
}

TEST_F(MessagingTest, ASubscriptionEndsWithItsOwner) {
    Loop loop;
    auto brief = MakeAlone<Listening>();
    channel.Subscribe(*brief, Hear("brief"));
    channel.Subscribe(owner, Hear(""));
    brief->GetLife()->End();
    channel.Publish(1);
    EXPECT_EQ(heard, "1 ");
    EXPECT_FALSE(channel.Subscribe(*brief, Hear("late")).IsActive());
}

TEST_F(MessagingTest, ABufferedStreamHandsOverItsLatestValueFirst) {
    BufferedStream<int> empty, stream(1);
    empty.Subscribe(owner, Hear("empty"));
    stream.Subscribe(owner, Hear("a"));
    stream.SubscribeToNew(owner, Hear("new"));
    stream.Publish(2);
    // The filter also holds for the stored value: b is not handed 2 when it subscribes and starts
    // with 3.
    stream.Subscribe(owner, Hear("b"), [](int value) { return value != 2; });
    stream.Publish(3);
    EXPECT_EQ(heard, "a1 a2 new2 a3 new3 b3 ");
    heard.clear();
    stream.Dispose();
    stream.Publish(4);
    stream.Subscribe(owner, Hear("late"));
    EXPECT_EQ(heard, "");
}

}  // namespace
