/*
 * Plays whole flashcard rounds in a launched world, with the test acting as the host that hears
 * the learner and grades what was said. A round needs Kivo summoned and a deck learnt before it
 * begins. It then runs as a task that moves on only while the test lets time pass. The tests steer
 * it with speech, signals and a cancel token, and judge it by the commands the host was sent, the
 * signals published and the state of scene, camera and microphone.
 */
#include "Camera/ICameraController.h"
#include "Camera/NpcOcclusionBlocker.h"
#include "Flashcards/FlashcardSignals.h"
#include "Flashcards/IFlashcardDrillController.h"
#include "Flashcards/IVocabularyDeckSource.h"
#include "KivoWorld/Speaking/MoodyRecogniser.h"
#include "Navigation/NavMeshAgent.h"
#include "Npc/INpcManager.h"
#include "Npc/NpcController.h"
#include "Npc/NpcLocator.h"
#include "Scene/SceneObject.h"
#include "Speaking/Capture/ISpeakingTranscriptProvider.h"

namespace {

using testing::ElementsAre;
using testing::EndsWith;
using testing::IsEmpty;

struct FlashcardDrillTest : SpeechFixture {
    FlashcardDrillTest() { Launch(); }

    // Without this a round stops with "No FlashcardStage on Kivo". The locator is spawned first
    // because he is placed at it. The assertion leaves only this helper, not the test that called
    // it.
    void SummonKivo() {
        const auto& spot = Spawn(R"({"components": [{"type": "NpcLocator", "key": {"key": "stage", "sceneId": "Overworld"}}]})");
        ASSERT_TRUE(Await(Get<INpcManager>().SpawnNpcAtLocatorAsync(NpcKey::Kivo, spot.Find<NpcLocator>())));
    }
    // Each word becomes its own best translation, so the word given here is the one that later
    // appears as targetWord. An empty list makes an empty deck.
    void Learn(const Texts& words) {
        OrderedMap<std::string, KeywordPayload> keywords;
        for (const auto& word : words) keywords[word] = {.Prompt = "translation", .BestTranslation = {word, {}}};
        Get<IVocabularyDeckSource>().SetEntries(&keywords);
    }
    // The kind completes the template's path: "Lamp" loads World/Templates/Props/Lamp.json. The
    // template must carry an NpcOcclusionBlocker, whose Fade the caller then watches.
    const NpcOcclusionBlocker& PutScenery(const std::string& kind, const Vector3& position) {
        SceneObject& prop = Spawn(R"({"template": "World/Templates/Props/)" + kind + R"(.json"})");
        prop.GetTransform().SetPosition(position);
        return *prop.Find<NpcOcclusionBlocker>();
    }
    Task<> BeginRound(CancelToken token = {}) { return Get<IFlashcardDrillController>().RunRoundAsync(true, token); }

    // One entry for each grading command in the order sent, so a word that is dealt again appears
    // again.
    Texts GradedWords() {
        Texts words;
        for (const Json& payload : Host->SentAs(KivoWorldActivityCommandType::GradeSpeechLexeme))
            words.push_back(payload["targetWord"].Text());
        return words;
    }
};

// "sol" is heard for every card, so only the card "sol" is answered rightly. "pan" misses, "sol"
// is done with, and "pan" comes twice more until its third miss ends the round.
TEST_F(FlashcardDrillTest, AMissedWordIsDealtThreeTimesInAll) {
    SummonKivo();
    Learn({"pan", "sol"});
    const auto round = BeginRound();
    while (!round.IsDone()) {
        // The end of the round must also stop the wait, since no recording starts after the last
        // card.
        RunUntil([&] { return round.IsDone() || Get<ISpeakingTranscriptProvider>().IsRecording(); });
        if (!round.IsDone()) HostHears("sol", true);
    }
    EXPECT_THAT(GradedWords(), ElementsAre("pan", "sol", "pan", "pan"));
}

TEST_F(FlashcardDrillTest, SceneryMakesWayForTheStageAndComesBackWhenTheRoundIsLeft) {
    SummonKivo();
    const auto& fountain = PutScenery("Fountain", {2.6f, 0, 0});  // beside him
    const auto& lamp = PutScenery("Lamp", {0.5f, 0, 2.5f});       // between him and the cards
    Learn({"uno", "dos", "tres", "cuatro", "cinco", "seis", "siete", "ocho", "nueve"});
    // Collected before the round starts, so that a completion at any point of it is counted.
    const auto& completed = Collect<FlashcardDrillCompletedSignal>();
    CancelSource conversation;
    const auto round = BeginRound(conversation);
    RunUntil([&] { return Get<ISpeakingTranscriptProvider>().IsRecording(); });
    Run(0.5);
    EXPECT_EQ(fountain.Fade(), 1);
    EXPECT_EQ(lamp.Fade(), 1);
    const auto& agent = *Get<INpcManager>().TryGetNpcControllerForKey(NpcKey::Kivo)->Object().Find<NavMeshAgent>();
    EXPECT_GT(agent.Settings.Radius, 1.5f) << "nobody strolls over the stage";
    // Nine words are learnt, but the recognizer is given only eight of them as hints.
    EXPECT_EQ(Host->SentAs(KivoWorldActivityCommandType::StartRecording).at(0)["contextualStrings"].Items().size(), 8u);

    // Takes the commands sent so far, so that the next comparison sees only what the skip causes.
    TakeCommands();
    Publish(FlashcardSkipRequestedSignal{});
    RunUntil([&] { return TakeCommands() == Texts{"Cancel", "Start"}; });

    conversation.Cancel();
    // Leaving reaches the caller as Cancelled, yet the completed signal is still published once,
    // the microphone is closed and the camera is back before any more time passes.
    EXPECT_THROW(Await(round), Cancelled);
    EXPECT_THAT(TakeCommands(), ElementsAre("Cancel"));
    EXPECT_EQ(completed.size(), 1u);
    EXPECT_EQ(Get<ICameraController>().CurrentState(), CameraState::Default);
    // The scenery needs time to fade back in, unlike the camera, which was checked at once.
    Run(1);
    EXPECT_EQ(fountain.Fade(), 0);
    EXPECT_EQ(agent.Settings.Radius, WalkSettings().Radius);
}

TEST_F(FlashcardDrillTest, ASkipWaitsNeitherForTheTranscriptNorForTheGrade) {
    SummonKivo();
    Learn({"pan", "sol", "mar"});
    const auto round = BeginRound();
    // No time passes between the signal and the check, so the old recording must be cancelled and
    // the new one started within the signal's own handling. The three seconds afterwards let the
    // next card settle.
    const auto skip = [&] {
        TakeCommands();
        Publish(FlashcardSkipRequestedSignal{});
        EXPECT_THAT(TakeCommands(), ElementsAre("Cancel", "Start"));
        Run(3);
    };
    RunUntil([&] { return Get<ISpeakingTranscriptProvider>().IsRecording(); });
    Run(11);  // the time is up, and the host owes the transcript
    skip();
    // The silence leaves the grading of this partial unanswered. It ends before the skip, so only
    // that grade is still owed when the next card is dealt.
    Host->IsSilent = true;
    HostHears("patata", false);
    Host->IsSilent = false;
    skip();
}

// Whatever the host makes of it, what was said for one card is graded for that card only, and the microphone is closed in the
// end.
TEST_F(FlashcardDrillTest, NoCardIsToldWhatWasSaidForAnother) {
    SummonKivo();
    // The seed fixes both the recogniser's moods and the whims below, which draw from the same
    // generator, so a failing trace number can be played again.
    for (int seed = 0; seed < 3; ++seed) {
        SCOPED_TRACE(seed);
        Random random{std::uint64_t(seed)};
        const auto recogniser = MakeAlone<MoodyRecogniser>(*Host, random);
        std::map<std::string, std::string> cards;  // by what was said
        Host->Reply = [&](const Json& message) -> std::optional<std::string> {
            const std::string& type = message["type"].Text();
            if (type.ends_with("Recording")) return recogniser->OnCommand(type);
            if (type != KivoWorldActivityCommandType::GradeSpeechLexeme) return {};
            const Json& payload = message["payload"];
            const std::string &said = payload["transcriptions"].At(0).Text(), &word = payload["targetWord"].Text();
            // Every utterance carries its whim's number and is therefore unique. The first grading
            // ties it to a card, and a later grading of the same words must name the same card.
            EXPECT_EQ(cards.try_emplace(said, word).first->second, word) << said;
            // Utterances ending in 1, such as "said 1" or "said 11", are right answers; the others
            // are accepted but wrong, so rounds see both.
            return said.ends_with('1') ? R"({"accepted": true, "isCorrect": true})" : R"({"accepted": true})";
        };
        Learn({"uno", "dos", "tres", "cuatro", "cinco"});
        CancelSource leave;
        const auto round = BeginRound(leave);
        for (int whim = 0; whim < 60 && !round.IsDone(); ++whim) {
            const int drawn = random.Below(8);
            if (drawn == 0)
                Publish(FlashcardSkipRequestedSignal{});
            else if (drawn == 1)
                Publish(FlashcardMicToggleRequestedSignal{});
            else
                recogniser->Hear("said " + std::to_string(whim));
            // The product of two draws favours short waits, which crowd events together, while
            // still leaving some longer pauses.
            Run(random.Part() * random.Part() * 4);
        }
        leave.Cancel();
        Run(10);
        EXPECT_TRUE(round.IsDone());
        EXPECT_FALSE(recogniser->IsRecording());
    }
    Log.TakeErrors();
}

// The refusal comes before the task is handed back: it is already done without any time passing.
// The empty deck is reported even though Kivo is missing too, so the deck is checked first. A
// second round is refused without disturbing the one that runs.
TEST_F(FlashcardDrillTest, ARoundThatCannotBePlayedEndsAtOnce) {
    const auto& started = Collect<FlashcardDrillStartedSignal>();
    const auto fail = [&] {
        EXPECT_TRUE(BeginRound().IsDone());
        return Log.TakeErrors();
    };
    Learn({});
    EXPECT_THAT(fail(), ElementsAre(EndsWith("the vocabulary deck is empty")));
    Learn({"pan"});
    EXPECT_THAT(fail(), ElementsAre(EndsWith("No FlashcardStage on Kivo")));
    EXPECT_THAT(started, IsEmpty());

    SummonKivo();
    const auto round = BeginRound();
    EXPECT_THAT(fail(), ElementsAre(EndsWith("while another round is running")));
    EXPECT_FALSE(round.IsDone());
}

}  // namespace
