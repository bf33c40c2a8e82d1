/*
 * A TremorluxPlayer plays into a vibrator that merely records its orders, so a test compares
 * calls, timings and strengths without a device. The fixture's player stands still until Tick is
 * called, which makes mixing, retiring and restarting exact to the step. The last test lets a
 * player tick on its own thread instead and waits for the end callbacks.
 */
#include "Tremorlux/HapticWaveform.h"
#include "Tremorlux/TremorluxPlayer.h"

#include <atomic>
#include <numeric>

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;

// Timings and amplitudes hold just the latest order. VibratePattern leaves the amplitudes of an
// earlier waveform in place, so they mean something only if the last order was a waveform.
struct FakeVibrator : IVibrator {
    int ApiLevel() const override { return apiLevel; }
    bool HasAmplitudeControl() const override { return hasStrength; }
    void Cancel() override {
        // Playing a clip cancels before it sends the waveform, so a failure here is enough to make
        // PlayTremorclip throw.
        if (isBroken) throw std::runtime_error("the vibrator is gone");
        calls.emplace_back("cancel");
    }
    void VibrateWaveform(const std::vector<std::int64_t>& times, const std::vector<std::int32_t>& strengths) override {
        calls.emplace_back("waveform");
        timings = times;
        amplitudes = strengths;
    }
    void VibratePattern(const std::vector<std::int64_t>& times) override {
        calls.emplace_back("pattern");
        timings = times;
    }
    void VibratePredefined(int effect) override { calls.push_back("effect " + std::to_string(effect)); }

    int apiLevel = 30;
    bool hasStrength = true, isBroken = false;
    std::vector<std::string> calls;
    std::vector<std::int64_t> timings;
    std::vector<std::int32_t> amplitudes;
};

struct TremorluxTest : testing::Test {
    FakeVibrator vibrator;
    // Declared after the vibrator, whose address it gets, so that it is destroyed first.
    TremorluxPlayer player{&vibrator, TremorluxPlayer::Ticking::ByHand};
    void Tick(int times) {
        for (int i = 0; i < times; ++i) player.Tick();
    }
};

constexpr auto Rising =
    R"({"curve":[{"time":0,"intensity":0},{"time":0.5,"intensity":1}],"settings":{"noAmplitudeControlAndroidThreshold":0.5}})";

TEST_F(TremorluxTest, PlaysACurveAsAWaveformOfMergedSteps) {
    ASSERT_TRUE(player.PlayTremorclip(Rising));
    EXPECT_THAT(vibrator.calls, ElementsAre("cancel", "waveform"));
    // The curve ends at 0.5 s, and the steps have to fill its 500 ms without gap or overlap.
    EXPECT_EQ(std::reduce(vibrator.timings.begin(), vibrator.timings.end()), 500);
    EXPECT_EQ(vibrator.timings[1], 5);
    EXPECT_EQ(vibrator.amplitudes[1], 0);
    EXPECT_GE(vibrator.amplitudes.back(), 252);
}

TEST_F(TremorluxTest, SwitchesOnAndOffWhereStrengthCantBeControlled) {
    vibrator.hasStrength = false;
    // Stopped at once, or the flat haptic below would be mixed with what is left of this clip. The
    // recorded timings stay, as the fake's Cancel doesn't clear them.
    player.StopHaptic(player.PlayTremorclip(Rising));
    // The pattern begins with the time off. On this straight ramp 150 ms is an intensity of 0.3,
    // and 150 + 350 again make 500 ms.
    EXPECT_THAT(vibrator.timings, ElementsAre(150, 350));  // on from a little below the threshold

    player.PlayFlat(0.001f, 0.1f, 0);  // felt all the same, and never shorter than 10 ms
    EXPECT_THAT(vibrator.timings, ElementsAre(0, 10));
}

TEST_F(TremorluxTest, MixesClipsAndGoesOnFromTheClock) {
    const auto first = player.PlayFlat(0.5f, 0.2f, 0);
    Tick(20);
    player.PlayFlat(0.1f, 1, 0);
    // Twenty ticks use up 200 of the first clip's 500 ms. Of the remaining 300, the first 100
    // overlap the second clip and stay at the top strength of 255, and the last 200 fall back to
    // 0.2 * 255 = 51.
    EXPECT_THAT(vibrator.timings, ElementsAre(0, 100, 200));
    EXPECT_THAT(vibrator.amplitudes, ElementsAre(0, 255, 51));

    player.StopHaptic(first);
    EXPECT_THAT(vibrator.amplitudes, ElementsAre(0, 255));
}

TEST_F(TremorluxTest, RetiresWhatEndedAndRests) {
    int ended = 0;
    player.OnHapticEnded = [&](const HapticInfo&) { ++ended; };
    const auto tap = player.PlaySimpleTap(1, 1);
    Tick(6);
    EXPECT_EQ(ended, 1);
    EXPECT_EQ(vibrator.calls.back(), "cancel");
    // With nothing left to play the clock goes back to zero.
    EXPECT_EQ(player.PlaybackTime(), 0);
    // Stopping a haptic that has already ended must neither fail nor report its end again.
    player.StopHaptic(tap);
    EXPECT_EQ(ended, 1);
}

TEST_F(TremorluxTest, IgnoresWhatIsNoClip) {
    for (const char* json : {"", "  \n", "{", "{}", R"({"curve":[]})", R"({"curve":[{"time":"soon"}]})"})
        EXPECT_FALSE(player.PlayTremorclip(json)) << json;
    // A refused clip doesn't even cancel what the vibrator is doing.
    EXPECT_TRUE(vibrator.calls.empty());
}

TEST_F(TremorluxTest, AnErrorOfTheVibratorReachesTheCaller) {
    vibrator.isBroken = true;
    EXPECT_THROW(player.PlayTremorclip(Rising), std::runtime_error);
}

TEST_F(TremorluxTest, PredefinedEffectsNeedANewerDevice) {
    player.PlayPredefinedHaptic(iOSPredefinedEffect::ImpactLight, AndroidPredefinedEffect::TextureTick);
    vibrator.apiLevel = 29;
    player.PlayPredefinedHaptic(iOSPredefinedEffect::ImpactLight, AndroidPredefinedEffect::Click);
    EXPECT_THAT(vibrator.calls, ElementsAre("effect 21"));
}

// The last tick ends the clip on the player's own thread, while this thread plays and stops others.
TEST(Tremorlux, TicksByItselfWhileOthersPlayAndStop) {
    FakeVibrator vibrator;
    // Atomic because the callback raises it on both threads.
    std::atomic<int> ended = 0;
    {
        // The block destroys the player before the calls are read, so its thread can't be adding
        // to that vector any more.
        TremorluxPlayer player(&vibrator);
        player.OnHapticEnded = [&](const HapticInfo&) { ++ended; };
        // Fifty short clips run out and fifty long ones are stopped, and both count as ended,
        // which makes the 100 awaited below.
        for (int i = 0; i < 50; ++i) player.PlayFlat(0.01f, 1, 0);
        for (int i = 0; i < 50; ++i) player.StopHaptic(player.PlayFlat(1, 1, 0));
        while (ended < 100) std::this_thread::yield();
    }
    EXPECT_EQ(vibrator.calls.back(), "cancel");
}

}  // namespace
