/*
 * Checks what ends together with an object: its subscriptions, the waits on its token, the
 * references to it and the helpers and lifetimes made from it. A Ringer adds to a counter outside
 * itself for each event and each frame, so a test can still read the count when the Ringer is
 * gone. The count stands still once the life it hangs on has ended.
 */
#include "Messaging/Event.h"
#include "Tasks/Lifetime.h"
#include "Tasks/Task.h"

#include <gmock/gmock.h>

namespace {

struct IRinger {
    virtual ~IRinger() = default;
    virtual int Rings() const = 0;
};

// Counts events and frames for as long as it lives.
struct Ringer final : Living, IRinger {
    // The subscription belongs to this object's life, so nothing has to unsubscribe.
    Ringer(Event<>& event, int& count) : Count(count) {
        event.Subscribe(*this, [this] { ++Count; });
    }
    Task<> RingEveryFrame() {
        // Counts after a wait and not before it, so the call itself adds nothing. Ended() cancels
        // the wait when the life ends, which leaves the endless loop.
        for (;; ++Count) co_await NextFrame(Ended());
    }
    int Rings() const override { return Count; }
    int& Count;
};

struct LivingTest : testing::Test {
    struct Maker : Living {};
    Loop loop;
    Event<> event;
    int count = 0;
    std::shared_ptr<Maker> maker = MakeAlone<Maker>();
};

TEST_F(LivingTest, AnObjectThatAConstructorAllocatesHasALifeOfItsOwn) {
    struct Tower : Living {
        Tower(Event<>& event, int& count) : Field(event, count), Allocated(std::make_unique<Ringer>(event, count)) {}
        Ringer Field;
        std::unique_ptr<Ringer> Allocated;
    };
    const auto tower = MakeAlone<Tower>(event, count);
    const Ref<Ringer> allocated = *tower->Allocated;
    // Ends the allocated Ringer alone. The event then reaches just the field, so the count is 1
    // and not 2.
    tower->Allocated.reset();
    EXPECT_FALSE(allocated);
    event.Raise();
    EXPECT_EQ(count, 1);

    tower->GetLife()->End();  // a field is part of the object
    event.Raise();
    EXPECT_EQ(count, 1);
}

TEST_F(LivingTest, AHelperEndsWhenItsLastHolderDropsIt) {
    auto helper = MakeShared<Ringer>(*maker, event, count);
    const auto ringing = helper->RingEveryFrame();
    auto copy = helper;
    helper.reset();
    loop.Step();
    EXPECT_EQ(count, 1);

    // The task that still waits on the helper doesn't count as a holder: the helper ends here and
    // takes the task with it.
    copy.reset();
    event.Raise();
    loop.Step();
    EXPECT_EQ(count, 1);
    EXPECT_TRUE(ringing.IsCancelled());
}

TEST_F(LivingTest, AHelperOfAnEndedMakerHasEnded) {
    maker->GetLife()->End();
    // Born ended, so the subscription in its constructor has no effect.
    const auto helper = MakeShared<Ringer>(*maker, event, count);
    event.Raise();
    EXPECT_EQ(count, 0);
}

TEST_F(LivingTest, ARefToAnInterfaceFollowsTheObjectAndItsArrowNamesTheType) {
    auto helper = MakeShared<Ringer>(*maker, event, count);
    const Ref<IRinger> ringer = static_cast<IRinger*>(helper.get());
    event.Raise();
    EXPECT_EQ(ringer->Rings(), 1);
    helper.reset();
    // The arrow checks before it calls, so an empty reference throws and doesn't lead into freed
    // memory.
    EXPECT_THAT([&] { ringer->Rings(); }, testing::ThrowsMessage<std::logic_error>(testing::HasSubstr("IRinger")));
}

TEST_F(LivingTest, ALifetimeEndsWhatBeganInItAndEndsWithItsOwner) {
    Lifetime use(*maker);
    event.Subscribe(use, [&] { count += 1; });
    // A token stands for the period that was running when it was taken. Restart cancels that
    // period and its handler, so the event adds 10 and not 11, while the Lifetime itself goes on
    // with a new period.
    const CancelToken first = use;
    use.Restart();
    event.Subscribe(use, [&] { count += 10; });
    event.Raise();
    EXPECT_EQ(count, 10);
    EXPECT_TRUE(first.IsCancelled());
    EXPECT_FALSE(use.IsCancelled());

    maker->GetLife()->End();
    event.Raise();
    EXPECT_EQ(count, 10);
    EXPECT_TRUE(use.IsCancelled());
}

}  // namespace
