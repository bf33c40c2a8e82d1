/*
 * Drives the running world's speech service and checks three things together: the result of the
 * awaited call, the talking signals collected on the way, and the errors logged. Speech plays over
 * simulated frames, so a test first runs until a signal shows that sound has begun and only then
 * measures or interrupts it. The world is launched in the fixture's constructor, so services can
 * be fetched at once. The picker for wordless sounds is tested separately, without a world.
 */
#include "Audio/Voices/ITtsService.h"
#include "Audio/Voices/NonverbalVoicePicker.h"
#include "Content/TtsCatalog.h"
#include "Dialogue/IDialogueManager.h"
#include "KivoWorld/Fixture/WorldFixture.h"
#include "Npc/NpcSignals.h"
#include "Voices/Speech.h"
#include "Web/Base64.h"

#include <set>

namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::Field;
using testing::HasSubstr;
using testing::IsEmpty;

struct VoiceTest : WorldFixture {
    VoiceTest() : WorldFixture("tutorial_skipped", false) { Launch(); }
    ITtsService& Tts() { return Get<ITtsService>(); }
    // Matches one signal by its flag alone, so a whole conversation can be written as a list of
    // true and false.
    static auto Talks(bool isTalking) { return Field(&NpcTalkingChangedSignal::IsTalking, isTalking); }

    const DialogueLine Bleat{"Kivo", "Bee", "line:bleat", {}};
};

TEST_F(VoiceTest, TheDaysLinesAreSpokenByTheBackend) {
    const auto& talking = Collect<NpcTalkingChangedSignal>();
    const DialogueLine line = Get<IDialogueManager>().StartNpcDialogue(NpcKey::Bramwell).Current().Line;
    ASSERT_TRUE(Tts().CanSpeak(line));
    const auto speaking = Tts().SpeakAsync(line, NpcKey::Bramwell, false, Uncancellable);
    // Playback doesn't begin with the call, so the half second below is counted from the first
    // signal.
    RunUntil([&] { return !talking.empty(); });
    Run(0.5);
    EXPECT_NEAR(Tts().PlaybackTimeSeconds(), 0.5, 0.05);

    EXPECT_TRUE(Await(speaking));
    EXPECT_THAT(talking, ElementsAre(Talks(true), Talks(false)));
    // Minus one means that nothing is playing, which keeps it apart from a voice at its very
    // start.
    EXPECT_EQ(Tts().PlaybackTimeSeconds(), -1);
    // Raw audio for no character still plays to its end, but nobody is said to talk, so the count
    // below stays at two.
    EXPECT_TRUE(Await(Tts().SpeakAsync(NpcKey::None, EncodeBase64(Synthesize("Sí", "es", {}).Mp3), Uncancellable)));
    EXPECT_EQ(talking.size(), 2u);
    EXPECT_THAT(Log.TakeErrors(), IsEmpty());
}

TEST_F(VoiceTest, AVoiceThatWasCutLeavesTheNextOneAlone) {
    const auto& talking = Collect<NpcTalkingChangedSignal>();
    Tts().SpeakAsync(Bleat, NpcKey::Kivo, false, Uncancellable).Forget();
    RunUntil([&] { return !talking.empty(); });

    // The second voice starts while the first still sounds. The first must not report its end, or
    // the character would seem silent during the second: hence true, true and a single false.
    const auto second = Tts().SpeakAsync(Bleat, NpcKey::Kivo, true, Uncancellable);
    Step(3);
    EXPECT_GT(Tts().PlaybackTimeSeconds(), 0);
    EXPECT_THAT(talking, ElementsAre(Talks(true), Talks(true)));
    EXPECT_FALSE(Await(second)) << "a sound isn't speech, so its line doesn't continue by itself";
    EXPECT_THAT(talking, ElementsAre(Talks(true), Talks(true), Talks(false)));
}

TEST_F(VoiceTest, KivoBleatsAndSpeaksAndIsOnlyReplayedWithHisWords) {
    auto& talking = Collect<NpcTalkingChangedSignal>();
    const DialogueLine line = Get<IDialogueManager>().StartNpcDialogue(NpcKey::Kivo).Current().Line;
    EXPECT_TRUE(Await(Tts().SpeakAsync(line, NpcKey::Kivo, false, Uncancellable)));
    // The first time there are two sounds, the bleat and then the words, each with its own pair of
    // signals. A replay has one pair.
    EXPECT_THAT(talking, ElementsAre(Talks(true), Talks(false), Talks(true), Talks(false)));
    talking.clear();
    EXPECT_TRUE(Await(Tts().SpeakAsync(line, NpcKey::Kivo, true, Uncancellable)));
    EXPECT_THAT(talking, ElementsAre(Talks(true), Talks(false)));
}

TEST_F(VoiceTest, WhatCannotBeFetchedOrDecodedIsLoggedAndStaysSilent) {
    const DialogueLine line{"Mirra", "Hola", "line:hello", {}};
    const std::pair<std::string, std::string> cases[] = {
        {"file:///etc/passwd", "only http and https"},
        {Backend.HttpOrigin() + "/voices/none.mp3", "404"},
    };
    for (const auto& [url, reason] : cases) {
        OrderedMap<std::string, std::optional<TtsPayload>> entries;
        // The line's entry is the only one in the catalogue, so the logged reason must come from
        // this address.
        entries[line.LineId] = TtsPayload{url};
        Get<ITtsCatalog>().SetEntries(&entries);
        EXPECT_FALSE(Await(Tts().SpeakAsync(line, NpcKey::Mirra, false, Uncancellable)));
        EXPECT_THAT(Log.TakeErrors(), ElementsAre(AllOf(HasSubstr("leaving the line unvoiced"), HasSubstr(reason))));
    }
    EXPECT_FALSE(Await(Tts().SpeakAsync(NpcKey::Mirra, "not base64!", Uncancellable)));
    EXPECT_FALSE(Await(Tts().SpeakAsync(NpcKey::Mirra, EncodeBase64("not a sound"), Uncancellable)));
    EXPECT_THAT(Log.TakeErrors(), ElementsAre(HasSubstr("playback failed"), HasSubstr("audio decode failed")));
}

TEST(NonverbalVoicePickerTest, NoSoundFollowsItselfUnlessItIsReplayed) {
    NonverbalVoice voice;
    for (int i = 0; i < 3; ++i) voice.Neutral.emplace_back(std::make_shared<SfxAsset>());
    Random random(1);
    NonverbalVoicePicker picker(voice, random);
    std::set<std::shared_ptr<SfxAsset>> heard;
    std::shared_ptr<SfxAsset> last;
    for (int i = 0; i < 30; ++i) {
        const auto picked = picker.Pick(CharacterEmote::Sad, false).Share();
        // The exchange hands back the previous pick while storing this one. The first round
        // compares with null.
        EXPECT_NE(std::exchange(last, picked), picked);
        // A replay repeats the last pick and must not count as a new one.
        EXPECT_EQ(picker.Pick(CharacterEmote::Sad, true).Share(), picked);
        heard.insert(picked);
    }
    EXPECT_EQ(heard.size(), 3u);
}

}  // namespace
