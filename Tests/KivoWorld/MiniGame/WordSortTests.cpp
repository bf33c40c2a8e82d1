/*
 * Plays the word sorting game in a running world, from the scene change to the return to town.
 * Tokens are moved directly, by drag events or by raw finger input, depending on how much of the
 * input path a test is about, and results are read from labels and collected signals. Enter has to
 * come before anything that needs tokens, since it waits for the first wave to land.
 */
#include "Composition/Settings/KivoWorldSettings.h"
#include "Dialogue/DialogueSignals.h"
#include "Display/Display.h"
#include "Elements/TextElement.h"
#include "Input/Input.h"
#include "Input/InputEvents.h"
#include "KivoWorld/Fixture/WorldFixture.h"
#include "MiniGame/AbstractMiniGame.h"
#include "MiniGame/WordSort/WordToken.h"
#include "Pooling/IPrefabPool.h"
#include "Scenes/ISceneCompositionManager.h"
#include "Support/ExpectedFailures.h"

namespace {

constexpr Vector3 OnTheBoard{0, 0.6f, 3.5f}, BesideTheBoard{0, 0.6f, 1.3f};

struct WordSortTest : WorldFixture {
    void LaunchWithGame() {
        // The scene must be in the registry before Launch. Entering is a separate step, so that
        // tests can watch the transition itself.
        Settings().SceneCompositionRegistry->Entries.push_back({SceneId::WordSort, {.ActiveScene = "WordSort"}});
        Launch();
    }
    void Enter() {
        LaunchWithGame();
        GoTo(SceneId::WordSort);
        Run(2.5);  // the first wave has landed
    }

    std::vector<WordToken*> Tokens() {
        auto tokens = FindObject("[PrefabPool]")->FindAllBelow<WordToken>();
        // The pool keeps released tokens below the same object, and only active ones are in play.
        std::erase_if(tokens, [](const WordToken* token) { return !token->IsActive(); });
        return tokens;
    }
    WordToken* FindToken(bool isCorrect) {
        const auto tokens = Tokens();
        const auto found = std::ranges::find(tokens, isCorrect, &WordToken::IsCorrect);
        return found == tokens.end() ? nullptr : *found;
    }
    // Moves a token without any input. The token has to be let go before it can wait to settle,
    // and the last run gives it time to come to rest and be graded.
    void Carry(WordToken& token, Vector3 to) {
        token.SetHeld(true);
        token.GetTransform().SetPosition(to);
        Step(2);
        token.SetHeld(false);
        token.BeginWaitToSettle();
        Run(0.8);
    }
    // As quick as on a slow device, where the first frame of a drag finds the finger far away already.
    void DragTo(Vector3 from, Vector3 to) {
        // The first event already reports the far position. The start can only be found by
        // subtracting the delta, which gives OnScreen(from) again.
        Publish(InputDragEvent{DragPhase::Begin, OnScreen(to), OnScreen(to) - OnScreen(from)});
        Publish(InputDragEvent{DragPhase::Move, OnScreen(to)});
    }

    // The cast is unchecked, so the name must belong to a text element.
    std::string Text(std::string_view name) { return static_cast<TextElement&>(*FindElement(name)).Text(); }
    bool IsShown(std::string_view name) { return !FindElement(name)->HasClass("hidden"); }
    void ExpectBackInTown() {
        RunUntil([&] { return Get<ISceneCompositionManager>().CurrentSceneId() == SceneId::Overworld; });
        EXPECT_FALSE(Get<IMiniGameSessionManager>().IsSessionActive());
        EXPECT_TRUE(Tokens().empty());
    }
};

TEST_F(WordSortTest, SortingEveryWaveWinsTheGame) {
    Enter();
    for (int sorted = 0; sorted < 9; ++sorted) {
        EXPECT_EQ(Text("score-label"), std::to_string(sorted) + " / 9");
        // Between two waves there may be no right word, and FindToken would return null.
        RunUntil([&] { return FindToken(true); });
        Carry(*FindToken(true), OnTheBoard);
    }
    RunUntil([&] { return IsShown("results-overlay"); });
    EXPECT_EQ(Text("results-title"), "Great job!");
    EXPECT_EQ(Text("results-accuracy"), "Accuracy: 100%");
    // Collecting starts once the results are up: three frames without a tick show that the timer
    // has stopped.
    const auto& ticks = Collect<MiniGameTimerTickSignal>();
    Step(3);
    EXPECT_TRUE(ticks.empty());

    Tap(*FindElement("results-dismiss-button"));
    ExpectBackInTown();
}

TEST_F(WordSortTest, NoWordLiesThereTwice) {
    Enter();
    for (int sorted = 0; sorted < 6; ++sorted) {
        RunUntil([&] { return FindToken(true); });
        Carry(*FindToken(true), OnTheBoard);
    }
    Run(2);
    std::set<std::string> words;
    for (const WordToken* token : Tokens()) EXPECT_TRUE(words.insert(token->Word()).second) << token->Word();
    // Of the nine right words six are sorted, so three remain, along with twelve wrong ones.
    EXPECT_EQ(words.size(), 3u + 12u);
}

TEST_F(WordSortTest, OnlyWhatIsLeftOnTheBoardIsGraded) {
    Enter();
    const auto& feedback = Collect<MiniGameFeedbackSignal>();
    WordToken& dragged = *Tokens().front();
    DragTo(dragged.GetTransform().Position(), BesideTheBoard);
    Step(2);
    Publish(InputDragEvent{DragPhase::End, OnScreen(BesideTheBoard)});
    Run(1);
    // The word did follow the finger, so the missing feedback is due to the place it was left at
    // and not to a failed drag.
    EXPECT_NEAR(dragged.GetTransform().Position().z, BesideTheBoard.z, 0.5f);
    EXPECT_TRUE(feedback.empty());

    WordToken& distractor = *FindToken(false);
    Carry(distractor, OnTheBoard);
    ASSERT_EQ(feedback.size(), 1u);
    EXPECT_EQ(Text("feedback-label"), "Try again");
    EXPECT_EQ(Text("score-label"), "0 / 9");
    // A wrong word is graded once, scores nothing and is taken off the board.
    EXPECT_FALSE(distractor.IsActive());
}

TEST_F(WordSortTest, AQuickSecondMoveFlashesAsLongAsTheFirst) {
    Enter();
    Publish(MiniGameFeedbackSignal{true});
    Run(0.4);
    Publish(MiniGameFeedbackSignal{false});
    // At 0.8 the first flash would be over, as the last check shows that one ends within 0.7. The
    // second signal must therefore have started the time again.
    Run(0.4);
    EXPECT_TRUE(IsShown("feedback-overlay"));
    Run(0.3);
    EXPECT_FALSE(IsShown("feedback-overlay"));
}

TEST_F(WordSortTest, AQuickFlickTakesItsWordAlong) {
    Enter();
    WordToken& token = *Tokens().front();
    auto& input = App.Get<Input>();
    input.FingerDown(0, OnScreen(token.GetTransform().Position()));
    Step();
    // The finger covers the whole way in a single frame, so the word must be picked where the
    // finger went down and not where it is now.
    input.FingerMove(0, OnScreen(BesideTheBoard));
    Step();
    input.FingerUp(0, OnScreen(BesideTheBoard));
    Run(1);
    EXPECT_NEAR(token.GetTransform().Position().z, BesideTheBoard.z, 0.5f);
}

TEST_F(WordSortTest, AWordThatIsDroppedOnOthersPushesThemAside) {
    Enter();
    const auto tokens = Tokens();
    // Each word is dropped half a unit above its neighbor. The first one is not lifted, and its
    // height serves as the ground for the others.
    for (std::size_t i = 1; i < tokens.size(); ++i)
        Carry(*tokens[i], tokens[i - 1]->GetTransform().Position() + Vector3(0.2f, 0.5f, -0.1f));
    const float ground = tokens[0]->GetTransform().Position().y;
    for (const WordToken* token : tokens) EXPECT_NEAR(token->GetTransform().Position().y, ground, 0.05f) << token->Word();
}

TEST_F(WordSortTest, AWordThatIsDroppedBeyondTheWallComesBack) {
    Enter();
    WordToken& token = *Tokens().front();
    Carry(token, {-9, 0.6f, -8});
    Run(2);
    // The extra parentheses keep the macro from splitting its argument at the commas inside the
    // braces.
    EXPECT_TRUE((Bounds{{-3.5f, 0, -5}, {3.5f, 1.5f, 5}}.Contains(token.GetTransform().Position())));
}

TEST_F(WordSortTest, WhenTheTimeRunsOutQuittingDismissesTheResults) {
    Enter();
    Carry(*FindToken(true), OnTheBoard);
    // With the 2.5 of Enter and the 0.8 of Carry this makes more than 46 seconds, past the 45 the
    // game lasts.
    Run(43);
    EXPECT_EQ(Text("timer-label"), "0:00");
    EXPECT_EQ(Text("results-title"), "Nice try!");
    EXPECT_EQ(Text("results-score"), "Score: 1 / 9");
    EXPECT_EQ(Text("results-time"), "Time: 0:45");
    // With the results already up, quitting closes them and leads back to town.
    Tap(*FindElement("quit-button"));
    ExpectBackInTown();
}

TEST_F(WordSortTest, QuittingLeavesWithoutResults) {
    Enter();
    const auto& results = Collect<MiniGameResultReadySignal>();
    Tap(*FindElement("quit-button"));
    ExpectBackInTown();
    EXPECT_TRUE(results.empty());
}

TEST_F(WordSortTest, LeavingItsSceneInAnotherWayEndsTheSessionToo) {
    Enter();
    GoTo(SceneId::Overworld);
    Run(0.5);
    EXPECT_FALSE(Get<IMiniGameSessionManager>().IsSessionActive());
    EXPECT_THAT(Log.TakeErrors(), testing::IsEmpty());
}

TEST_F(WordSortTest, ThereIsNoMomentForAPresentationBetweenLeavingTheTownAndComingBack) {
    LaunchWithGame();
    auto& scenes = Get<ISceneCompositionManager>();
    auto& sessions = Get<IMiniGameSessionManager>();
    const auto isSafe = [&] { return !sessions.IsSessionActive() && !scenes.IsTransitioning(); };
    Publish(LoadSceneCompositionRequestSignal{SceneId::WordSort});
    RunUntil([&] { return !scenes.IsTransitioning(); });
    // The session has to be active by the time the transition ends, or a presentation could slip
    // in between the two.
    EXPECT_FALSE(isSafe()) << "before the game has begun";

    Run(1);
    sessions.Cancel();
    EXPECT_FALSE(isSafe()) << "before the game has answered the quit";
    RunUntil(isSafe);
    ExpectBackInTown();
}

TEST_F(WordSortTest, TheCutToTheGameShowsNoHalfMadeFrame) {
    LaunchWithGame();
    Display& display = Get<Display>();
    int drawn = display.DrawnFrames(), halfMade = 0;
    App.Get<Loop>().On(Phase::Draw, World(), [&] {
        // The exchange stores the new count and returns the old one, so they differ only if a
        // frame was drawn since the last call.
        const bool wasDrawn = std::exchange(drawn, display.DrawnFrames()) != display.DrawnFrames();
        // A frame is half made if it has no camera, or if the game's scene is there while its
        // score is still blank.
        if (wasDrawn && (!display.MainCamera() || (FindObject("Topic") && Text("score-label").empty()))) ++halfMade;
    });
    GoTo(SceneId::WordSort);
    Step(3);
    EXPECT_EQ(halfMade, 0);
    // The callback refers to locals of this test, so the world it is bound to must end before they
    // do.
    End();
}

TEST_F(WordSortTest, ATokenThatThePoolTookBackLeavesTheHand) {
    Enter();
    WordToken& token = *Tokens().front();
    DragTo(token.GetTransform().Position(), BesideTheBoard);
    ASSERT_TRUE(token.IsHeld());
    Get<IPrefabPool>().Release(&token.Object());
    // Taken after the release, so the move below is measured against the place where the pool put
    // the token.
    const Vector3 stored = token.GetTransform().Position();
    Publish(InputDragEvent{DragPhase::Move, OnScreen(OnTheBoard)});
    EXPECT_EQ(token.GetTransform().Position(), stored);
}

TEST_F(WordSortTest, AGameThatFailsWhileItsSceneComesInStillLeadsBack) {
    struct BrokenGame final : AbstractMiniGame {
        using AbstractMiniGame::AbstractMiniGame;
        MiniGameSettings Settings() const override { return {}; }
        Task<MiniGameResult> Play(CancelToken) override {
            throw std::runtime_error("no words");
            // Never reached, but it makes Play a coroutine, so the exception ends up in the task
            // instead of leaving the call.
            co_return MiniGameResult();
        }
    };
    Launch();
    ExpectedFailures failures;
    // Not awaited yet: the game has to start and fail while the scene is still loading.
    const auto change = Get<ISceneCompositionManager>().LoadAsync(SceneId::Cafe, {}, Uncancellable);
    World().Create<BrokenGame>().Start();
    Await(change);
    EXPECT_THAT(failures.Take(), testing::ElementsAre("no words"));
    Log.TakeErrors();
    ExpectBackInTown();
}

TEST(WordTokenTest, LongWordsAreSetSmaller) {
    // The size is 160 divided by the number of letters, kept between 14 and 32: nine letters give
    // 17.8, while fourteen would give 11.4 and are raised to 14. "árbol" counts as five letters
    // and gets 32; its six bytes would give 26.7.
    for (const auto& [word, size] : {std::pair("sol", 32.f), {"árbol", 32.f}, {"zanahoria", 160.f / 9}, {"supermercadito", 14.f}})
        EXPECT_FLOAT_EQ(WordToken::FontSizeForWord(word), size) << word;
}

}  // namespace
