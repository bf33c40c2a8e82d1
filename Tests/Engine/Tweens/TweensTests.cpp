/*
 * Steps a bare loop by hand and compares the values and callbacks that tweens and sequences
 * produce with exact expectations. Tweens write into a list and callbacks append words to a
 * string, so both the order and the number of calls are checked. The later tests share a
 * three-second sequence and play it forwards, backwards, in loops and from within its own
 * callbacks.
 */
#include "Tweens/Tweens.h"

#include <cmath>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct Owner : Living {};

struct TweensTest : testing::Test {
    // Some tests step up to 6 seconds at once, so the longest frame is set above that.
    TweensTest() { loop.Time().LongestFrame = 10; }

    Loop loop;
    // The tweens are made with a reference to the loop, so the loop has to be declared before
    // them.
    std::shared_ptr<Tweens> tweens = MakeAlone<Tweens>(loop);
    std::shared_ptr<Owner> owner = MakeAlone<Owner>();
    std::vector<float> values;
    std::string calls;

    Tween Play(float from, float to, double seconds) {
        return tweens->Play(*owner, from, to, seconds, [this](float value) { values.push_back(value); });
    }
    std::function<void()> Call(std::string name) {
        return [this, name] { calls += name; };
    }
    // Takes the values and leaves the list empty, so each call sees only what was written since
    // the last one. Tests that read the field itself leave the list as it is.
    std::vector<float> Values() { return std::exchange(values, {}); }
    std::string Calls() { return std::exchange(calls, {}); }
    void Steps(int count, double seconds) {
        for (int i = 0; i < count; ++i) loop.Step(seconds);
    }
};

TEST(Ease, StartsAtZeroAndEndsAtOne) {
    // Walks the enum by number, so it relies on InOutBounce being the last ease. One added after
    // it would go untested.
    for (int ease = 0; ease <= static_cast<int>(Ease::InOutBounce); ++ease) {
        const auto at = [ease](float part) { return Eased(static_cast<Ease>(ease), part); };
        EXPECT_EQ(at(0), 0) << ease;
        EXPECT_EQ(at(1), 1) << ease;
        EXPECT_NEAR(at(1e-4f), 0, 2e-2) << ease;
        EXPECT_NEAR(at(1 - 1e-4f), 1, 2e-2) << ease;
        // Looks for jumps: a step of 0.002 may change the result by less than 0.1. The step from
        // 0.499 to 0.501 crosses the middle, where the in-out eases change from one half to the
        // other.
        for (const float part : {0.25f, 0.499f, 0.75f}) EXPECT_LT(std::abs(at(part) - at(part + 0.002f)), 0.1f) << ease;
    }
    // Known values a quarter of the way in. OutQuad gives 1 - 0.75 * 0.75 = 0.4375 and InOutCubic
    // gives 4 * 0.25^3 = 0.0625. InOutBack is below zero because it first swings the other way.
    const std::pair<Ease, float> quarters[] = {
        {Ease::OutQuad, 0.4375f},     {Ease::InOutCubic, 0.0625f}, {Ease::InOutSine, 0.14645f},
        {Ease::OutBack, 0.81741f},    {Ease::OutExpo, 0.82322f},   {Ease::OutElastic, 0.91161f},
        {Ease::InOutBack, -0.09968f}, {Ease::OutBounce, 0.47266f}, {Ease::InOutElastic, 0.01196f}};
    for (const auto& [ease, value] : quarters) EXPECT_NEAR(Eased(ease, 0.25f), value, 1e-4) << static_cast<int>(ease);
}

TEST_F(TweensTest, WritesNothingDuringItsDelayAndExactlyTheEndLast) {
    Play(0.1f, 0.7f, 0.5).SetDelay(0.5).OnStart(Call("start ")).OnComplete(Call("complete "));
    Steps(1, 0.25);
    EXPECT_THAT(Values(), IsEmpty());
    EXPECT_EQ(Calls(), "");
    // These steps run from 0.375 to 1. The first still lies in the delay, and those at 0.5, 0.625,
    // 0.75, 0.875 and 1 write the five values. The first and last are compared exactly, so they
    // may not carry any rounding from the interpolation.
    Steps(6, 0.125);
    EXPECT_EQ(values.size(), 5u);
    EXPECT_EQ(values.front(), 0.1f);
    EXPECT_EQ(values.back(), 0.7f);
    EXPECT_EQ(Calls(), "start complete ");
    Steps(2, 1);
    EXPECT_EQ(values.size(), 5u);
}

TEST_F(TweensTest, ReadsItsStartWhenItBegins) {
    float place = 1;
    tweens->PlayFrom(*owner, [&] { return place; }, 5.0f, 1, [this](float value) { values.push_back(value); }).SetDelay(1);
    place = 3;
    Steps(2, 0.75);
    // At 1.5 seconds the tween is halfway from 3 to 5. Had it read its start when it was made, it
    // would go from 1 to 5 and write 3.
    EXPECT_THAT(values, ElementsAre(4));
}

TEST_F(TweensTest, LoopsRestartSwingOrGoOn) {
    // At 1 second the first loop ends and the second begins, and the value written is that of the
    // second: Restart is back at 0, while the other two stand at 10. The fifth step must write
    // nothing more.
    for (const auto& [kind, expected] : {std::pair{LoopKind::Restart, std::vector<float>{5, 0, 5, 10}},
                                         std::pair{LoopKind::Yoyo, std::vector<float>{5, 10, 5, 0}},
                                         std::pair{LoopKind::Incremental, std::vector<float>{5, 10, 15, 20}}}) {
        const auto tween = Play(0, 10, 1).SetLoops(2, kind).OnComplete(Call("!"));
        Steps(5, 0.5);
        EXPECT_EQ(Values(), expected);
        EXPECT_EQ(Calls(), "!");
        EXPECT_FALSE(tween.IsAlive());
    }
}

TEST_F(TweensTest, WhatTakesNoTimeCanBePlayedAgain) {
    const auto sequence = tweens->NewSequence(*owner);
    sequence.Append(Play(1, 2, 0)).AppendCallback(Call("there "));
    // Keep lets the sequence be steered after it has completed. A tween without it is no longer
    // alive by then.
    sequence.Keep().OnComplete(Call("complete ")).OnRewind(Call("rewind "));
    Steps(2, 0.5);
    EXPECT_THAT(Values(), ElementsAre(2));
    EXPECT_EQ(Calls(), "there complete ");
    sequence.PlayBackwards();
    Steps(2, 0.5);
    EXPECT_THAT(Values(), ElementsAre(1));
    EXPECT_EQ(Calls(), "rewind ");
    for (int i = 0; i < 2; ++i) {
        sequence.Restart();
        Steps(2, 0.5);
        // Restart first puts the tween back to its start, which writes 1, and then plays it to 2.
        // It does so without calling OnRewind.
        EXPECT_THAT(Values(), ElementsAre(1, 2));
        EXPECT_EQ(Calls(), "there complete ");
    }
}

TEST_F(TweensTest, EndsWithItsOwnerWithoutCompleting) {
    const auto tween = Play(0, 1, 1).OnComplete(Call("complete"));
    const auto wait = tween.Ended(Uncancellable);
    Steps(1, 0.5);
    owner->GetLife()->End();
    Steps(1, 1);
    EXPECT_EQ(values.size(), 1u);
    EXPECT_EQ(calls, "");
    // The end of the owner counts as an end and not as a cancellation, so the wait finishes
    // normally. A tween made for an owner whose life is over is dead from the start.
    EXPECT_TRUE(wait.IsDone() && !wait.IsCancelled());
    EXPECT_FALSE(Play(0, 1, 1).IsAlive());
}

TEST_F(TweensTest, AParkedTweenIsWokenWhereItWas) {
    const auto pulse = Play(0, 1, 1).SetLoops(-1, LoopKind::Yoyo);
    pulse.SetSpeed(0);
    pulse.SetPosition(-1);
    Steps(3, 1);
    EXPECT_THAT(Values(), IsEmpty());
    pulse.SetPosition(0);
    pulse.SetSpeed(2);
    Steps(2, 0.25);
    // The 0 is written by SetPosition itself. At speed 2, each step of 0.25 then moves the tween
    // by 0.5.
    EXPECT_THAT(Values(), ElementsAre(0, 0.5f, 1));
}

TEST_F(TweensTest, CancellingAWaitCancelsTheTween) {
    CancelSource cancel;
    const auto tween = Play(0, 1, 1);
    const auto wait = tween.Ended(cancel);
    cancel.Cancel();
    Steps(1, 0.1);
    EXPECT_TRUE(wait.IsCancelled());
    EXPECT_FALSE(tween.IsAlive());
}

TEST_F(TweensTest, PassesAndClocksAreTheTweensOwn) {
    loop.Time().TimeScale = 0;
    Play(0, 1, 1).SetPass(TweenPass::Manual);
    Steps(1, 0.5);
    EXPECT_THAT(Values(), IsEmpty());
    tweens->StepManually(0.25);
    EXPECT_THAT(Values(), ElementsAre(0.25f));
    Play(0, 1, 1).SetPass(TweenPass::Late, true);
    Play(0, 8, 1);
    Steps(1, 0.5);
    // The plain tween follows the time scale of 0 and stays at its start, while the late one
    // passes true and moves on regardless. The 0 comes first although its tween was made second,
    // because the late pass runs afterwards.
    EXPECT_THAT(Values(), ElementsAre(0, 0.5f));
    loop.Time().TimeScale = 1;
    Play(0, 50, 1).SetPass(TweenPass::Fixed);
    loop.Step(0);
    values.clear();
    loop.Step(0.05);
    // At 50 a second, 2 is reached after 0.04 seconds, a moment that one frame of 0.05 would skip,
    // so the tween must move in fixed steps. The two tweens from before still write as well, hence
    // Contains.
    EXPECT_THAT(Values(), testing::Contains(2));
}

struct SequenceTest : TweensTest {
    float a = -1, b = -1;
    Sequence sequence = tweens->NewSequence(*owner);

    // The first tween fills 0 to 1, the pause 1 to 2 and the second tween 2 to 3, starting from
    // whatever a is by then. The callback put in front takes no time, so it shifts nothing.
    SequenceTest() {
        sequence.Keep();
        sequence.OnComplete(Call("complete ")).OnRewind(Call("rewind "));
        sequence.Append(tweens->Play(*owner, 0.0f, 10.0f, 1, [this](float value) { a = value; }))
            .AppendPause(1)
            .Append(tweens->PlayFrom(
                *owner, [this] { return a; }, 20.0f, 1, [this](float value) { b = value; }))
            .InsertCallback(1.5, Call("middle "))
            .PrependCallback(Call("first "));
    }
};

TEST_F(SequenceTest, PlaysForwardsAndBackwards) {
    sequence.Insert(0, Play(1, 2, 0));
    Steps(1, 0.5);
    EXPECT_EQ(a, 5);
    Steps(4, 0.5);
    EXPECT_EQ(a, 10);
    EXPECT_EQ(b, 15);
    EXPECT_TRUE(sequence.IsPlaying());
    Steps(2, 0.5);
    EXPECT_FALSE(sequence.IsPlaying());
    EXPECT_TRUE(sequence.IsComplete());
    EXPECT_EQ(Calls(), "first middle complete ");

    sequence.PlayBackwards();
    Steps(5, 0.5);
    EXPECT_EQ(a, 5);
    EXPECT_EQ(b, 10);
    Steps(1, 0.5);
    EXPECT_EQ(a, 0);
    EXPECT_FALSE(sequence.IsPlaying());
    EXPECT_EQ(Calls(), "middle first rewind ");
    // The tween that takes no time writes its end on the way forwards and its start on the way
    // back.
    EXPECT_THAT(Values(), ElementsAre(2, 1));

    sequence.PlayForward();
    Steps(1, 0.5);
    EXPECT_THAT(Values(), ElementsAre(2));
}

TEST_F(SequenceTest, SettingThePositionPosesEverythingSilently) {
    sequence.SetPosition(2.5);
    EXPECT_EQ(a, 10);
    EXPECT_EQ(b, 15);
    sequence.SetPosition(0.5);
    EXPECT_EQ(a, 5);
    EXPECT_EQ(b, 10);
    EXPECT_EQ(Calls(), "");
    sequence.Complete(true);
    // Only what lies between 0.5 and the end is called, so "middle " at 1.5 is heard but "first "
    // at 0 is not.
    EXPECT_EQ(Calls(), "middle complete ");
    sequence.Restart();
    Steps(1, 0.5);
    EXPECT_EQ(a, 5);
    sequence.Rewind();
    EXPECT_EQ(a, 0);
    EXPECT_EQ(Calls(), "first rewind ");
}

TEST_F(SequenceTest, CompletingAnEndlessOneJumpsToTheEndOfItsLoop) {
    sequence.SetLoops(-1);
    // 3.5 seconds are one whole loop and half a second of the next, so "first " is heard twice.
    Steps(1, 3.5);
    EXPECT_EQ(a, 5);
    EXPECT_EQ(Calls(), "first middle first ");
    const auto loops = sequence.UntilLoops(2, Uncancellable);
    sequence.Complete(true);
    EXPECT_EQ(b, 20);
    EXPECT_EQ(Calls(), "middle complete ");
    EXPECT_FALSE(sequence.IsPlaying());
    sequence.Restart();
    Steps(1, 6);
    EXPECT_TRUE(loops.IsDone());
    EXPECT_TRUE(sequence.IsPlaying());
}

TEST_F(SequenceTest, CallbacksMayAddToTheirOwnSequence) {
    int rounds = 0;
    sequence.InsertCallback(1.2, [&] {
        if (++rounds > 2) return;
        sequence.InsertCallback(0.1, Call("past ")).InsertCallback(1.3, Call("future "));
    });
    Steps(1, 1.4);
    EXPECT_EQ(rounds, 1);
    EXPECT_EQ(Calls(), "first future ");
    sequence.PlayBackwards();
    Steps(1, 1.4);
    EXPECT_EQ(rounds, 2);
    // On the way back 1.3 comes before 1.2 and is called once. The callback at 1.2 then adds both
    // again: the new one at 1.3 is already behind, but the one at 0.1 still lies ahead, so "past "
    // is heard twice.
    EXPECT_EQ(Calls(), "future past past first rewind ");
}

TEST_F(SequenceTest, CallbacksMaySteerTheirOwnTween) {
    int rounds = 0;
    sequence.InsertCallback(1.9, [&] {
        if (++rounds < 3)
            sequence.Restart();
        else
            sequence.Cancel();
    });
    Steps(20, 1);
    EXPECT_EQ(rounds, 3);
    EXPECT_FALSE(sequence.IsAlive());
    // The second tween begins at 2, and each round is cut short at 1.9, so b keeps its first
    // value. Steering the cancelled sequence afterwards must change nothing either.
    EXPECT_EQ(b, -1);
    sequence.Restart();
    sequence.Complete();
    EXPECT_EQ(b, -1);

    Tween self;
    // The callback overwrites the very handle whose completion is being reported, and the new
    // tween must still run from 5 to 6.
    self = Play(0, 1, 1).OnComplete([&] { self = Play(5, 6, 1); });
    Steps(2, 1);
    EXPECT_THAT(Values(), ElementsAre(1, 6));
}

}  // namespace
