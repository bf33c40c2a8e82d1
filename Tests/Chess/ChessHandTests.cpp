// Quick hands, several fingers, and hosts that answer late or never.
#include "Chess/ChessBoardFixture.h"
#include "Support/ExpectedFailures.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Starts from the Start position with white to move and drives single fingers by number, so that
// presses can overlap. Two frames run after a press or a move, which lets the board react to one
// step before the next arrives.
struct ChessHandTest : ChessBoardTest {
    void SetUp() override {
        ChessBoardTest::SetUp();
        SayState(State(Start));
        Run(2);
    }
    Input& Fingers() { return App.Get<Input>(); }
    void Move(int finger, const std::string& square) {
        Fingers().FingerMove(finger, Screen(square));
        Run(2);
    }
    void Down(int finger, Vector2 place) {
        Fingers().FingerDown(finger, place);
        Run(2);
    }
    void Down(int finger, const std::string& square) { Down(finger, Screen(square)); }

    // The Start position after e2e4: the pawn keeps its id and stands on e4, the other pieces have
    // not moved.
    const Pieces Moved = {{"king", "Ke1"}, {"rook", "Ra1"}, {"pawn", "Pe4"}, {"foe", "pd3"}, {"enemy", "ke8"}};
};

TEST_F(ChessHandTest, ATouchThatIsTakenAwayPlaysNothing) {
    Down(0, "e2");
    Move(0, "e4");
    // The finger is over e4 at this moment, so a cancel handled like a release would send
    // MoveAttempted.
    Fingers().FingerCancel(0);
    Settle();
    EXPECT_THAT(Host->Take(), ElementsAre("PieceSelected e2", "SelectionCleared e2"));
    ExpectAllOnTheirSquares();
}

TEST_F(ChessHandTest, AThumbOnTheGlassStopsNobody) {
    // 100 units below the centre of a1 is beside the board, so this finger rests on the glass
    // without holding a piece.
    Down(1, Screen("a1") - Vector2(0, 100));
    Drag("e2", "e4");
    EXPECT_THAT(Host->Take(), ElementsAre("PieceSelected e2", "MoveAttempted e2 e4"));
    // Answers the attempted move with the old placement and a longer history, so the second half
    // begins with the pawn on e2 and white to move.
    SayState(State(Start, {"e2e4", "e4e2"}));
    Fingers().FingerUp(1, {0, 0});
    Settle();

    Down(1, "a1");
    // The finger rests on a1 for 40 frames. The drag then takes over: a1 is cleared before e2 is
    // selected.
    Run(40);
    Drag("e2", "e4");
    EXPECT_THAT(Host->Take(), ElementsAre("PieceSelected a1", "SelectionCleared a1", "PieceSelected e2", "MoveAttempted e2 e4"))
        << "also on a piece";
}

TEST_F(ChessHandTest, ASecondFingerTakesNothingFromTheFirst) {
    Down(0, "e2");
    // This press comes two frames after the one on e2, before the first finger has moved, and
    // still must not take the selection. The press on e1 tests the same in the middle of the drag.
    Down(1, "a1");
    Move(0, "e3");
    Down(2, "e1");
    Move(0, "e4");
    Fingers().FingerUp(0, Screen("e4"));
    Run(2);
    EXPECT_THAT(Host->Take(), ElementsAre("PieceSelected e2", "MoveAttempted e2 e4"));
}

TEST_F(ChessHandTest, WhoeverIsQuickerThanTheReplyHoldsThePieceWhenItHasCome) {
    SayState(State(Start, {"a1a2"}));
    Settle();
    // After the single move a1a2 it is the opponent's turn, so the press comes too early to select
    // anything.
    Down(0, "e2");
    // The reply moves the black king to e7 and gives the turn back while the finger is still down.
    SayState(State({{"king", "Ke1"}, {"rook", "Ra1"}, {"pawn", "Pe2"}, {"foe", "pd3"}, {"enemy", "ke7"}}, {"a1a2", "e8e7"}));
    Run(2);
    Move(0, "e4");
    EXPECT_THAT(Host->Take(), IsEmpty());
    // The reply needs time to play out. Afterwards the waiting press becomes a selection without a
    // new touch, and the release counts as a move.
    Run(25);
    Fingers().FingerUp(0, Screen("e4"));
    Run(2);
    EXPECT_THAT(Host->Take(), ElementsAre("PieceSelected e2", "MoveAttempted e2 e4"));
}

// The host's answers come after the learner has gone on, and some of them twice.
TEST_F(ChessHandTest, ALateAnswerMakesNoMoveLookRefused) {
    // All of these describe the position before the move: its legal moves, the position itself,
    // and both mixed with a repeat. Taken as a refusal, they would send the pawn back to e2.
    const std::function<void()> answers[] = {
        [&] { SayMoves(State(Start), "e2", {"e3", "e4"}); },
        [&] { SayState(State(Start)); },
        [&] { SayState(State(Start)), SayMoves(State(Start), "e2", {"e3", "e4"}), SayState(State(Start)); },
    };
    for (const auto& answer : answers) {
        // A new start for each answer, since the round before ended with e2e4 in its history and
        // State(Start) has no moves.
        Send(LifecycleAction::StartActivity);
        SayState(State(Start));
        Run(2);
        Drag("e2", "e4");
        answer();
        Run(30);
        EXPECT_THAT(Host->Take(), ElementsAre("PieceSelected e2", "MoveAttempted e2 e4"));
        SayState(State(Moved, {"e2e4"}));
        Settle();
        EXPECT_EQ(Board(), "Ke1 Pe4 Ra1 ke8 pd3");
        EXPECT_THAT(Host->Take(), IsEmpty());
    }
}

TEST_F(ChessHandTest, AHostThatNeverAnswersGetsNoPieceForGood) {
    Drag("e2", "e4");
    Run(4 * 60);
    // Drops the events of the drag, so that what follows shows whether the tap was heard.
    Host->Take();
    Tap("a1");
    EXPECT_THAT(Host->Take(), IsEmpty());
    // After 240 frames the board still waited for the host and ignored the tap; after 120 more it
    // has given up, and the pawn is back on e2.
    Run(2 * 60);
    ExpectAllOnTheirSquares();
    Tap("a1");
    EXPECT_THAT(Host->Take(), ElementsAre("SelectionCleared e2", "PieceSelected a1"));
}

TEST_F(ChessHandTest, AHostThatThrowsLeavesNothingStuck) {
    ExpectedFailures failures;
    Host->Fails = true;
    Drag("e2", "e4");
    // Long enough for the board to give up waiting, as in the test above, so the second round
    // begins with the pawn on e2.
    Run(6 * 60);
    Tap("e2");
    Tap("e4");
    Run(6 * 60);
    // Three calls fail in each round: the selection, the attempted move and the clearing. The
    // first round drags, the second taps.
    EXPECT_THAT(failures.Take(), testing::SizeIs(6)) << "two pieces taken, moved and put down";
    Host->Fails = false;
    ExpectAllOnTheirSquares();
    Drag("e2", "e4");
    EXPECT_THAT(Host->Take(), ElementsAre("PieceSelected e2", "MoveAttempted e2 e4"));
}

TEST_F(ChessHandTest, ALateAnswerTakesNoPromotionBack) {
    const Pieces before = {{"king", "Ke1"}, {"pawn", "Pb7"}, {"victim", "na8"}, {"enemy", "ke8"}};
    const ChessVectaUiStateMessage ask{.IsPromoting = true};
    SayState(State(before, {"a1a2", "a2a1"}));
    Settle();
    Drag("b7", "a8");
    Say(ChessActivityMessage::VectaUiState, ask);
    // Sends the position before the move again, then withdraws the question and asks it anew. No
    // frame runs between the three messages, so the gap must not count as giving up.
    const auto repeat = [&] {
        Settle();
        SayState(State(before, {"a1a2", "a2a1"}));
        Say(ChessActivityMessage::VectaUiState, ChessVectaUiStateMessage());
        Say(ChessActivityMessage::VectaUiState, ask);
        Run(60);
    };
    repeat();
    EXPECT_EQ(Board(), "Ke1 Pa8 ke8");
    // The choice shows on the board before the host has confirmed it, and the repeat below must
    // not undo that either.
    for (Button* button : All<Button>())
        if (button->Object().Name == "Rook") button->Clicked.Raise();
    repeat();
    EXPECT_EQ(Board(), "Ke1 Ra8 ke8");
    SayState(State({{"king", "Ke1"}, {"pawn", "Ra8"}, {"enemy", "ke8"}}, {"a1a2", "a2a1", "b7a8"}));
    // The state above confirmed the promotion, so no move is pending now. The same older position
    // is therefore taken as the host's will, and the pawn and the captured knight return.
    repeat();
    EXPECT_EQ(Board(), "Ke1 Pb7 ke8 na8") << "the host has the last word";

    Drag("b7", "a8");
    Say(ChessActivityMessage::VectaUiState, ask);
    Settle();
    // Here the question is withdrawn and does not come back, which ends the pending move.
    Say(ChessActivityMessage::VectaUiState, ChessVectaUiStateMessage());
    Run(90);
    EXPECT_EQ(Board(), "Ke1 Pb7 ke8 na8") << "also when it gives up the question";
}

TEST_F(ChessHandTest, ANewGameIsNoEarlierPosition) {
    // Left over from the game before: it shows the position after one move, while the new game has
    // none.
    const ChessMoveHistoryNavigationStateMessage browsing{.HistoryPosition = 1, .DisplayedGameState = State(Moved, {"e2e4"})};
    SayState(State(Start, {"e2e4", "e4e2"}));
    Run(30);
    // The leftover message arrives once before and once after the new game's first state. In both
    // orders the board must show the new game and accept a touch.
    for (const bool isLater : {false, true}) {
        Send(LifecycleAction::StartActivity);
        if (!isLater) Say(ChessActivityMessage::MoveHistoryNavigationState, browsing);
        SayState(State(Start));
        if (isLater) Say(ChessActivityMessage::MoveHistoryNavigationState, browsing);
        Settle();
        EXPECT_EQ(Board(), "Ke1 Pe2 Ra1 ke8 pd3");
        Host->Take();
        Tap("e2");
        EXPECT_THAT(Host->Take(), ElementsAre("PieceSelected e2"));
    }
}

TEST_F(ChessHandTest, NoMoveIsAskedForOnAnEarlierPosition) {
    SayState(State(Start, {"a1a2", "e8e7"}));
    Run(30);
    Down(0, "e2");
    Move(0, "e3");
    auto earlier = State(Start, {"a1a2"});
    // The earlier position comes without its FEN string, and the drag must still end without a
    // move.
    earlier.Fen.FenString.clear();
    Say(ChessActivityMessage::MoveHistoryNavigationState,
        ChessMoveHistoryNavigationStateMessage{.HistoryPosition = 1, .DisplayedGameState = earlier});
    Move(0, "e4");
    Fingers().FingerUp(0, Screen("e4"));
    Settle();
    EXPECT_THAT(Host->Take(), ElementsAre("PieceSelected e2"));
    ExpectAllOnTheirSquares();
}

TEST_F(ChessHandTest, TheCrossAsksOnceToLeave) {
    const auto buttons = All<Button>();
    Button* cross = *std::ranges::find(buttons, "Dismiss", [](const Button* button) { return button->Object().Name; });
    for (const char* start : {"first", "second"}) {
        cross->Clicked.Raise();
        cross->Clicked.Raise();
        // Two clicks count as one request. The exchange resets the counter, and StartActivity lets
        // the cross ask again.
        EXPECT_EQ(std::exchange(Host->Dismissals, 0), 1) << start;
        Send(LifecycleAction::StartActivity);
        Run(2);
    }
}

TEST_F(ChessHandTest, HearsTheLatestOfEachMessageThatCameWhileItLoaded) {
    Send(LifecycleAction::EndActivity);
    Settle();
    Send(LifecycleAction::StartActivity);
    // No frame runs from the start to the last message, so they all wait together. The second
    // state replaces the first, while the arrow and the hint between them are kept.
    SayState(State(Start));
    Say(ChessActivityMessage::Arrows, ChessArrowsMessage{{{.From = At("e2"), .To = At("e4")}}});
    ChessVectaUiStateMessage hint;
    hint.HighlightedSquares = {At("a1")};
    Say(ChessActivityMessage::VectaUiState, hint);
    SayState(State(Moved));
    Settle();
    EXPECT_EQ(Board(), "Ke1 Pe4 Ra1 ke8 pd3");
    EXPECT_THAT(Shown(), testing::UnorderedElementsAre("HintOverlay a1", "Arrow to e4"));
}

// A frame without a surface, as while the host's view is built anew.
TEST_F(ChessHandTest, AHeldPieceSurvivesAFrameWithoutAPicture) {
    Down(0, "e2");
    Move(0, "e3");
    // Worked out before the size becomes zero, because the later moves need the place on the real
    // screen.
    const Vector2 place = Screen("e4");
    const glm::ivec2 size = std::exchange(ScreenSize, {0, 0});
    // A place given while there is no surface must neither move the piece to another square nor
    // drop it.
    Fingers().FingerMove(0, {1, 1});
    Run(2);
    ScreenSize = size;
    Run(2);
    Fingers().FingerMove(0, place);
    Run(2);
    Fingers().FingerUp(0, place);
    Run(2);
    EXPECT_THAT(Host->Take(), ElementsAre("PieceSelected e2", "MoveAttempted e2 e4"));
}

}  // namespace
