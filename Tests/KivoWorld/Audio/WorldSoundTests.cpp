/*
 * Plays music, effects and haptics in a launched world and reads the outcome from the two music
 * sources, the log and the haptic callbacks. New music takes the source that isn't in use, so the
 * tests follow a crossfade by watching A and B separately. Clips load while frames run, which is
 * why most tests wait for a source to play before they measure a fade.
 */
#include "Audio/AudioSource.h"
#include "Audio/IAudioDuckingManager.h"
#include "Audio/IAudioLaneManager.h"
#include "Audio/IHapticsManager.h"
#include "Audio/ISfxManager.h"
#include "Composition/Settings/KivoWorldSettings.h"
#include "KivoWorld/Fixture/WorldFixture.h"
#include "Tremorlux/TremorluxPlayer.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::StartsWith;

struct WorldSoundTest : WorldFixture {
    // The volume is set before the launch, and 0.8 is the full level from which the fades below
    // are reckoned.
    WorldSoundTest() : WorldFixture("tutorial_skipped", false) {
        *Settings().AudioConfig = {.MusicVolume = 0.8f};
        Launch();
    }
    static Asset<MusicAsset> Tune(const std::string& name) {
        return {std::make_shared<MusicAsset>(AssetReferenceAudioClip("UpgradableChest/Sounds/" + name + ".ogg")), name + ".json"};
    }
    IMusicManager& Music() { return Get<IMusicManager>(); }
    AudioSource& A() { return *FindObject("MusicA")->Find<AudioSource>(); }
    AudioSource& B() { return *FindObject("MusicB")->Find<AudioSource>(); }
    // Returns only once the clip has loaded and sounds. The caller must name the source whose turn
    // it is, or the wait is for the wrong one.
    void PlayOn(AudioSource& source, const std::string& name, float fadeSeconds) {
        Music().Play(Tune(name), fadeSeconds);
        RunUntil([&] { return source.IsPlaying(); });
    }
};

TEST_F(WorldSoundTest, MusicCrossfadesAndAStopFadesFromWhereItIs) {
    PlayOn(A(), "Tap", 0);
    EXPECT_FLOAT_EQ(A().Volume(), 0.8f);
    const std::weak_ptr<AudioClip> first = A().Clip();

    PlayOn(B(), "Open", 2);
    // Halfway through a two-second crossfade each source has half of 0.8.
    Run(1);
    EXPECT_NEAR(A().Volume(), 0.4, 0.02);
    EXPECT_NEAR(B().Volume(), 0.4, 0.02);

    // The stop starts from the 0.4 that B has reached, not from 0.8, so half of its one second
    // leaves 0.2.
    Music().Stop(1);
    Run(0.5);
    EXPECT_FALSE(Music().Current());
    EXPECT_FALSE(A().IsPlaying());
    EXPECT_NEAR(B().Volume(), 0.2, 0.02);
    Run(0.6);
    EXPECT_FALSE(B().IsPlaying());
    // Once faded out, the clip must be let go by everything that held it.
    RunUntil([&] { return first.expired(); });
}

TEST_F(WorldSoundTest, ACancelledFadeSparesTheSourceThatTheNextTuneHasTaken) {
    PlayOn(A(), "Tap", 0);
    Music().Stop(1);
    Step(5);
    Music().Play(Tune("Tap"), 0);  // still in memory, so it plays at once
    // Longer than the cancelled one-second fade, which would have silenced A by now had it gone
    // on.
    Run(2);
    EXPECT_TRUE(A().IsPlaying());
    EXPECT_FLOAT_EQ(A().Volume(), 0.8f);
}

TEST_F(WorldSoundTest, AnOvertakenLoadIsSilentAndAFailedOneLeavesTheMusicPlaying) {
    // This load is overtaken by the next line before it can finish, so Tap gets source A and Open
    // is never heard.
    Music().Play(Tune("Open"), 0);
    PlayOn(A(), "Tap", 0);
    Step(5);
    EXPECT_FALSE(B().IsPlaying());
    EXPECT_THAT(Log.TakeErrors(), IsEmpty());

    Music().Play(Tune("Missing"), 0);
    RunUntil([this] { return !Log.Messages(LogLevel::Error).empty(); });
    EXPECT_THAT(Log.TakeErrors(), ElementsAre(StartsWith("Failed to load audio clip (UpgradableChest/Sounds/Missing.ogg): "),
                                              "MusicManager: could not load clip for 'Missing'"));
    EXPECT_TRUE(A().IsPlaying());
    // The failed tune still counts as the current one, although Tap is what sounds.
    EXPECT_EQ(Music().Current().Path(), "Missing.json");
}

TEST_F(WorldSoundTest, MusicStaysDuckedUntilTheLastHandleGoesEvenWhileGameTimeStands) {
    PlayOn(A(), "Tap", 0);
    App.Get<Clocks>().TimeScale = 0;
    auto first = Get<IAudioDuckingManager>().Duck(), second = Get<IAudioDuckingManager>().Duck();
    Run(0.35);
    EXPECT_FLOAT_EQ(A().Volume(), 0.4f);
    first.Dispose();
    // A handle counts once however often it is disposed of. Otherwise this would release the
    // second one's hold too.
    first.Dispose();
    Run(1);
    EXPECT_FLOAT_EQ(A().Volume(), 0.4f);
    second.Dispose();
    Run(0.3);
    // Halfway back from 0.4 to 0.8, with game time still at a standstill.
    EXPECT_NEAR(A().Volume(), 0.6, 0.02);
    Run(0.35);
    EXPECT_FLOAT_EQ(A().Volume(), 0.8f);
}

TEST_F(WorldSoundTest, AnEffectVibratesOnlyWhenItIsHeardAndTheHostAllowsIt) {
    std::string felt;
    auto& player = App.Get<TremorluxPlayer>();
    player.OnHapticStarted = [&](const auto&) { felt += "start "; };
    player.OnHapticEnded = [&](const auto&) { felt += "end "; };
    const auto allow = [this](bool isEnabled) {
        Host->Push(
            BridgeMessage::Generic{"KivoWorldActivityMessage.SetHapticsEnabled", Json::Object{{"isHapticsEnabled", isEnabled}}});
        Step(2);
    };
    const Asset<SfxAsset> tap =
        std::make_shared<SfxAsset>(Tune("Tap")->Clip, 1, App.Get<Assets>().Load<HapticAsset>("UpgradableChest/Haptics/Tap.json"));
    auto& effects = Get<ISfxManager>();

    allow(true);
    effects.Play(tap);
    RunUntil([&] { return !felt.empty(); });  // once it has loaded
    effects.Play(tap, 0);
    EXPECT_EQ(felt, "start ");
    effects.Play(tap);
    allow(false);
    effects.Play(tap);
    // The second play ends the first vibration and starts its own, which ends when the host
    // forbids haptics. The silent play and the forbidden one add nothing.
    EXPECT_EQ(felt, "start end start end ");
    // The callbacks refer to a local string, so they must be gone before it is.
    player.OnHapticStarted = player.OnHapticEnded = nullptr;
}

}  // namespace
