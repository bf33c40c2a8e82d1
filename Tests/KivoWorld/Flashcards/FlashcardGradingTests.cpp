/*
 * Follows a partial transcript from the host through the microphone to the card on show and its
 * grader, and checks when that speech settles the card. The held grader keeps a request open until
 * the test answers it, so the tests choose what happens during a grading. Further tests feed raw
 * replies to the world's own grader, turn keywords into vocabulary pairs and read the texts of the
 * debug overlay.
 */
#include "Flashcards/FlashcardDrillMic.h"
#include "Flashcards/Grading/FlashcardGradingDebug.h"
#include "Flashcards/KeywordVocabularyDeckSource.h"
#include "KivoWorld/Speaking/SpeechFixture.h"
#include "Speaking/Capture/ISpeakingTranscriptProvider.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Answers when the test says so.
struct HeldGrader final : ISpeechLexemeGrader {
    Task<GradeSpeechLexemeResult> GradeAsync(GradeSpeechLexemeCommandPayload request, CancelToken) override {
        Asked.push_back(request.Transcriptions.at(0));
        // Only one grading can be open at a time; another request would replace the one still
        // pending.
        return Pending.emplace().Result();
    }
    // Needs an open grading, so something must have been asked since the last answer.
    void Answer(bool isCorrect) {
        GradeSpeechLexemeResult result;
        result.Accepted = true;
        result.IsCorrect = isCorrect;
        // Pending is emptied before the completion runs, because completing lets the card ask for
        // its next grading at once. Clearing it afterwards would throw that new request away.
        std::exchange(Pending, std::nullopt)->Complete(result);
    }

    std::vector<std::string> Asked;
    std::optional<Completion<GradeSpeechLexemeResult>> Pending;
};

struct FlashcardGradingTest : SpeechFixture {
    FlashcardGradingTest() {
        Launch();
        Mic = MakeShared<FlashcardDrillMic>(World(), Get<ISpeakingTranscriptProvider>(),
                                            Get<IPublisher<FlashcardDrillMicStateChangedSignal>>(), Get<Clocks>(), 10.0f, "es",
                                            Texts());
        // The tests below show the two waits at work: 0.75 seconds of quiet settle a mistake, and
        // 1 second settles the start of a word. Their runs of 0.8 seconds lie between the two.
        Card = MakeShared<FlashcardCardGrader>(World(), Grader, VocabularyPair{"¡Árbol!", "tree"}, 0.75f, 1.0f, CancelToken());
        Mic->Listen(Card);
        Step(4);
    }

    void Hear(const std::string& partial, bool isCorrect) {
        HostHears(partial, false);
        Grader.Answer(isCorrect);
    }

    HeldGrader Grader;
    std::shared_ptr<FlashcardDrillMic> Mic;
    FlashcardDrillMic::Card Card;
};

// The grader calls all three partials right, so the card itself tells a start from the whole word,
// ignoring case and punctuation. 1.6 seconds pass in all, yet nothing is settled, because "árb"
// starts the second of quiet anew.
TEST_F(FlashcardGradingTest, TheStartOfTheWordIsHeldAndTheWholeWordDecidesAtOnce) {
    const auto answer = Mic->AnswerAsync(Card, {});
    Hear("ár", true);
    Run(0.8);
    Hear("árb", true);
    Run(0.8);
    EXPECT_FALSE(answer.IsDone());
    Hear("árbol.", true);
    EXPECT_TRUE(answer.IsDone());
    EXPECT_TRUE(Card->Matched());
}

// No answer is being awaited here; a card can be matched before it is on show.
TEST_F(FlashcardGradingTest, TheStartOfTheWordCountsAfterASecondOfQuiet) {
    Hear("árb", true);
    Run(1.1);
    EXPECT_TRUE(Card->Matched());
}

// "gato" was graded before the answer was awaited, so two seconds of quiet do not end it. "perro"
// does after 0.8 seconds, and the card stays undecided although the answer is done.
TEST_F(FlashcardGradingTest, AMistakeSettlesTheSpeechOnlyIfTheCardWasOnShow) {
    Hear("gato", false);
    const auto answer = Mic->AnswerAsync(Card, {});
    Run(2);
    EXPECT_FALSE(answer.IsDone());
    Hear("perro", false);
    Run(0.8);
    EXPECT_TRUE(answer.IsDone());
    EXPECT_FALSE(Card->IsDecided());
}

// "a" is sent at once, and "c" takes the place of the waiting "b". The first answer closes "a" and
// opens "c" in the same call, which is why a second answer can follow directly.
TEST_F(FlashcardGradingTest, OfThePartialsThatComeDuringAGradingOnlyTheNewestIsGraded) {
    for (const char* partial : {"a", "b", "c"}) HostHears(partial, false);
    Grader.Answer(false);
    Grader.Answer(false);
    EXPECT_THAT(Grader.Asked, ElementsAre("a", "c"));
    EXPECT_TRUE(Card->PartialsSettled().IsDone());
}

TEST_F(FlashcardGradingTest, SwitchingOffWaitsForTheGradingAndANewTakeHasItsOwnTenSeconds) {
    const auto answer = Mic->AnswerAsync(Card, {});
    Run(6);
    HostHears("gato", false);
    Mic->Toggle();
    Mic->Toggle();
    Run(20);
    // Twenty seconds pass with the grading open, and still only the first start has been sent:
    // neither toggle reaches the host until the grade is in.
    EXPECT_THAT(TakeCommands(), ElementsAre("Start"));
    Grader.Answer(false);
    EXPECT_THAT(TakeCommands(), ElementsAre("Cancel", "Start"));
    // The new take ends between 9.5 and 10.1 seconds. Had the first take's six seconds counted, it
    // would have ended after four.
    Run(9.5);
    EXPECT_FALSE(answer.IsDone());
    Run(0.6);
    EXPECT_TRUE(answer.IsDone());
}

TEST_F(FlashcardGradingTest, AHostThatCannotGradeIsReportedOnce) {
    // Asks the world's own grader, not the held one. A reply that cannot be used comes back as not
    // correct, so the log is what tells the causes apart.
    const auto grade = [&](const char* reply) {
        GradeReply = reply;
        EXPECT_FALSE(
            Await(Get<ISpeechLexemeGrader>().GradeAsync({.Transcriptions = {"pan"}, .TargetWord = "pan"}, {})).IsCorrect);
        return Log.TakeErrors();
    };
    EXPECT_THAT(grade(R"({"error": "unknownCommandType"})"), ElementsAre(HasSubstr("predates speech grading")));
    EXPECT_THAT(grade(""), IsEmpty());
    EXPECT_THAT(grade("{"), ElementsAre(HasSubstr("result parse failed")));
    EXPECT_THAT(grade("null"), ElementsAre(HasSubstr("was empty")));
    EXPECT_THAT(grade("{}"), ElementsAre(HasSubstr("grade rejected: unknown")));
}

// Blank spoken forms are dropped, and a translation with a blank text loses its spoken forms too,
// so "x" is missing. "sun" has one form only and gets no list at all, while "blank" yields no pair
// and is logged.
TEST(FlashcardVocabularyTest, AKeywordBecomesAPairWithAllItsSpokenForms) {
    KeptLog log;
    OrderedMap<std::string, KeywordPayload> keywords;
    keywords["cake"] = {.Prompt = "cake",
                        .BestTranslation = {"la tarta", {" ", "tarta"}},
                        .OtherAcceptedTranslations = {{"", {"x"}}, {"pastel", {}}}};
    keywords["blank"] = {.Prompt = "blank", .BestTranslation = {" ", {}}};
    keywords["sun"] = {.Prompt = "sun", .BestTranslation = {"sol", {}}};
    KeywordVocabularyDeckSource source;
    source.SetEntries(&keywords);

    ASSERT_EQ(source.Pairs().size(), 2u);
    EXPECT_THAT(*source.Pairs()[0].AcceptedPronunciations, ElementsAre("la tarta", "tarta", "pastel"));
    EXPECT_FALSE(source.Pairs()[1].AcceptedPronunciations);
    EXPECT_THAT(log.TakeErrors(), ElementsAre(HasSubstr("Keyword blank has no drillable pair")));
}

// The reports are kept in static state, so the test hides the overlay and clears it at the end,
// lest its texts reach other tests.
TEST(FlashcardGradingDebugTest, ReportsCountOnlyWhileTheOverlayIsVisible) {
    using Debug = FlashcardGradingDebug;
    Debug::ReportNoSpeech();
    EXPECT_FALSE(Debug::HasContent());

    Debug::OverlayVisible = true;
    Debug::ReportListening("pan", false);
    Debug::ReportHeard(Transcription::FromList({"van", "pan", "can"}, true, false));
    GradeSpeechLexemeResult result;
    result.Accepted = true;
    result.Score = 0.33333f;
    Debug::ReportGraded(result);
    EXPECT_EQ(Debug::HeaderText(), "Say \"pan\" (phrasal: no)\nHeard: \"van\"  (in-language: yes)\nAlso: \"pan\" | \"can\"");
    EXPECT_EQ(Debug::VerdictText(), "FAIL — score 0.333 (edit distance, lower = closer)");
    Debug::OverlayVisible = false;
    Debug::Clear();
}

}  // namespace
