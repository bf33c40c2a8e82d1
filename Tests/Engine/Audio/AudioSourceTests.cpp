/*
 * Plays half a second of silence from an AudioSource and moves time on only by stepping the
 * engine, so positions can be predicted. It covers restarting, looping, losing the clip and being
 * switched off with its object.
 */
#include "Audio/AudioSource.h"
#include "Runtime/Engine.h"

#include <gtest/gtest.h>

namespace {

struct AudioSourceTest : testing::Test {
    AudioSourceTest() {
        App.Add<AudioDevice>(true);
        Source = &App.Get<Scenes>().Create("Radio").Add<AudioSource>();
        // 500 frames at 1000 a second last 0.5 seconds.
        Source->SetClip(std::make_shared<AudioClip>(1, 1000, std::vector<std::int16_t>(500)));
    }
    Engine App;
    AudioSource* Source;
};

TEST_F(AudioSourceTest, KeepsTimeWithoutASoundCard) {
    Source->Play();
    App.Step(0.2);
    EXPECT_TRUE(Source->IsPlaying());
    EXPECT_NEAR(Source->Position(), 0.2, 1e-6);
    Source->Play();
    EXPECT_EQ(Source->Position(), 0) << "it starts over";
    App.Step(0.2);
    // The 0.2 seconds before and the 0.3 after this add up to the whole clip, but only if the time
    // scale doesn't count.
    App.Get<Clocks>().TimeScale = 0;
    App.Step(0.3);
    EXPECT_FALSE(Source->IsPlaying()) << "sounds go on while the game stands still";
    EXPECT_EQ(Source->Position(), 0);
}

TEST_F(AudioSourceTest, LoopsUntilItIsStopped) {
    Source->SetLoops(true);
    Source->Play();
    // Three rounds of 0.5 and 0.2 of the fourth.
    App.Step(1.7);
    EXPECT_NEAR(Source->Position(), 0.2, 1e-6);
    // The position within the round counts, not the 1.7 seconds since the start, or the sound
    // would end right here.
    Source->SetLoops(false);
    EXPECT_NEAR(Source->Position(), 0.2, 1e-6) << "this round is the last one";
    App.Step(0.4);
    EXPECT_FALSE(Source->IsPlaying());

    Source->Play();
    Source->SetClip(nullptr);
    EXPECT_FALSE(Source->IsPlaying());
    Source->Play();
    EXPECT_FALSE(Source->IsPlaying());
}

TEST_F(AudioSourceTest, FallsSilentWithItsObject) {
    Source->Play();
    Source->Object().SetActive(false);
    EXPECT_FALSE(Source->IsPlaying());
    // An inactive object ignores this, and doesn't make up for it when it is active again.
    Source->Play();
    Source->Object().SetActive(true);
    EXPECT_FALSE(Source->IsPlaying());
}

}  // namespace
