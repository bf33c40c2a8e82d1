/*
 * Runs the real AudioDevice against a Loudspeaker, which renders sound only when a test asks for
 * it. Clips whose samples count upwards let a test tell from any frame it hears which one must
 * follow, through pauses, gaps and an unplugged device. The device reacts in its own time, so the
 * tests wait for a flag, a released clip or an expected value before they go on.
 */
#include "Audio/AudioClip.h"
#include "Audio/AudioDevice.h"
#include "Engine/Audio/Loudspeaker.h"

#include <thread>

#include <gtest/gtest.h>

namespace {

// Each frame of its clip tells where in the clip it stands, and none is silent.
struct AudioDeviceTest : testing::Test {
    // The highest sample, 30'000, still fits into 16 bits. A round lasts 3.75 seconds.
    static constexpr int Rate = 8000, Frames = 30'000;

    static std::shared_ptr<AudioClip> Count() {
        std::vector<std::int16_t> samples;
        for (int i = 1; i <= Frames; ++i) samples.push_back(std::int16_t(i));
        return std::make_shared<AudioClip>(1, Rate, samples);
    }
    // Gives the last one.
    int ExpectToGoOnFrom(int previous, std::size_t frames) {
        for (const auto [left, right] : Speaker.ListenToSound(frames)) {
            // After 30'000 comes 30'000 % 30'000 + 1 = 1, the first frame of the next round.
            EXPECT_EQ(left, previous % Frames + 1);
            EXPECT_EQ(right, left);
            // One lost frame would otherwise bring thousands of messages.
            if (HasFailure()) break;
            previous = left;
        }
        return previous;
    }
    void WaitFor(const std::atomic<bool>& flag, bool value) {
        while (flag != value) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }

    // Declared before the device, so that it is there before the device is made and until after it
    // is destroyed.
    Loudspeaker Speaker{Rate};
    AudioDevice Device;
};

TEST_F(AudioDeviceTest, ALoopHasNoSeamEvenIfItIsPausedOrDecodedTooLate) {
    // Starting at 1 second skips 8000 frames, so the first one heard is 8001.
    Device.Start(Count(), 1, 1, true);
    int last = ExpectToGoOnFrom(Rate, 2 * Frames);
    Device.SetPaused(true);
    // Pausing takes effect a little later; listening before that would swallow frames that the
    // next check expects.
    WaitFor(Speaker.IsPaused, true);
    EXPECT_EQ(Speaker.Listen(100).back().Left, 0);
    Device.SetPaused(false);
    last = ExpectToGoOnFrom(last, 100);

    // All that is on its way at once, and then some.
    const auto heard = Speaker.Listen(2 * Frames);
    EXPECT_EQ(heard.back().Left, 0);
    // Zeros are gaps, not frames of the clip. The last number before them tells where the sound
    // must go on.
    for (const auto& frame : heard)
        if (frame.Left) last = frame.Left;
    ExpectToGoOnFrom(last, Frames);
}

TEST_F(AudioDeviceTest, WhenTheDeviceIsThereAgainSoundsGoOnWhereTheyWouldBe) {
    std::weak_ptr<AudioClip> ended;
    Device.Start(Count(), 0, 0.5f, true);
    {
        // The device must hold the only reference once this block ends, as the expiry of the weak
        // pointer is the sign that the silent 0.1 seconds have passed, even with the device
        // unplugged.
        const auto clip = std::make_shared<AudioClip>(1, Rate, std::vector<std::int16_t>(Rate / 10));
        ended = clip;
        Device.Start(clip, 0, 1, false);
    }
    Speaker.ListenToSound(100);
    Speaker.IsPluggedIn = false;
    while (!ended.expired()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    Speaker.IsPluggedIn = true;
    const auto heard = Speaker.ListenToSound(100);
    EXPECT_GT(heard.front().Left, Rate / 10 / 2) << "it has moved on meanwhile, at half the volume";
    // 100 frames are 99 steps apart, which at half the volume is 49.5.
    EXPECT_NEAR(heard.back().Left - heard.front().Left, 50, 1);
}

TEST_F(AudioDeviceTest, PlaysSoundsTogetherAndStopsThem) {
    // A single frame in a loop is a constant level, so it doesn't matter when one listens: both
    // sounds together give 1000 + 500 on the left, the second alone 500.
    const auto tone = std::make_shared<AudioClip>(2, Rate, std::vector<std::int16_t>{1000, 2000});
    const auto first = Device.Start(tone, 0, 1, true);
    EXPECT_EQ(Speaker.ListenToSound(1).back().Right, 2000);
    Device.Start(tone, 0, 0.5f, true);
    while (Speaker.Listen(100).back().Left != 1500) {}
    Device.Stop(first);
    while (Speaker.Listen(100).back().Left != 500) {}
}

}  // namespace
