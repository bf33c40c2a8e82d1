/*
 * Plays both sides of the conversation with the chess scene: touches go in through Tap() and
 * Drag(), the host's messages through Say() and its helpers, and the tests check what the board
 * reports and where its pieces stand. A state that adds one move is played as an animation, while
 * other changes are matched to the pieces by id. Motions take frames, so Run() and Settle() decide
 * whether a check falls in the middle of one or after it. Host->Take() empties what was heard, so
 * the order of these calls matters.
 */
#include "Chess/ChessBoardFixture.h"
#include "Debugging/ChessMockResponder.h"
#include "Items/CaptureFeedbackDecoration.h"
#include "Support/KeptLog.h"

#include <climits>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

TEST_F(ChessBoardTest, PlaysWhatTheLearnerAskedForAndTheHostAllowed) {
    // 32 pieces of three characters with 31 spaces between them: 32 * 4 - 1 = 127.
    EXPECT_EQ(Board().size(), 32 * 4 - 1) << "a full board waits for the host";
    SayState(State(Start));
    Run(1);
    EXPECT_EQ(Board(), "Ke1 Pe2 Ra1 ke8 pd3");

    Tap("e2");
    Tap("e4");
    EXPECT_THAT(Host->Take(), ElementsAre("PieceSelected e2", "MoveAttempted e2 e4"));
    Tap("a1");
    EXPECT_THAT(Host->Take(), IsEmpty()) << "nothing else happens until the host has answered";

    SayState(State({{"king", "Ke1"}, {"rook", "Ra1"}, {"pawn", "Pe4"}, {"foe", "pd3"}, {"enemy", "ke8"}}, {"e2e4"}));
    Settle();
    EXPECT_EQ(Board(), "Ke1 Pe4 Ra1 ke8 pd3");
    Tap("a1");
    EXPECT_THAT(Host->Take(), IsEmpty()) << "it is the other side's turn";
}

TEST_F(ChessBoardTest, CapturesAlsoBesideTheTargetAndCastlesWithBoth) {
    SayState(State(Start));
    auto passed = State({{"king", "Ke1"}, {"rook", "Ra1"}, {"pawn", "Pe4"}, {"enemy", "ke8"}}, {"e2e4"});
    // The pawn that is taken stands on d3 and not on the target e4, so the capture needs a square
    // of its own.
    passed.MoveHistory.back().CapturePosition = At("d3");
    SayState(passed);
    Settle();
    EXPECT_EQ(Board(), "Ke1 Pe4 Ra1 ke8");

    auto castled = State({{"king", "Kc1"}, {"rook", "Rd1"}, {"pawn", "Pe4"}, {"enemy", "ke8"}}, {"e2e4", "e1c1"});
    castled.MoveHistory.back().MoveType = {.Type = "castle", .RookPosition = At("a1"), .NewRookPosition = At("d1")};
    SayState(castled);
    // After a single frame king and rook must already have their new squares: these are assigned
    // when the move starts, not when the glide ends.
    Run(1);
    EXPECT_EQ(Board(), "Kc1 Pe4 Rd1 ke8") << "the board knows at once where they go";
    Settle();
    EXPECT_EQ(Board(), "Kc1 Pe4 Rd1 ke8");
}

// Refused by a word of its own, or by an answer without a move.
TEST_F(ChessBoardTest, ARefusedPieceGoesHomeAndCanBeTakenAgain) {
    SayState(State(Start));
    Tap("e2");
    Tap("e5");
    Say(ChessActivityMessage::IllegalMove, ChessIllegalMoveMessage{"NotAllowed"});
    Settle();
    // d3 is the one legal square, and still the drop on e5 is reported: the host decides, not the
    // list of moves.
    SayMoves(State(Start), "e2", {"d3"});
    Drag("e2", "e5");
    EXPECT_THAT(Host->Take(), ElementsAre("PieceSelected e2", "MoveAttempted e2 e5", "SelectionCleared e2", "PieceSelected e2",
                                          "MoveAttempted e2 e5"));
    Tap("a1");  // the "drag" must not end a second time
    EXPECT_THAT(Host->Take(), IsEmpty());
    SayState(State(Start));
    Settle();
    Tap("a1");
    EXPECT_THAT(Host->Take(), ElementsAre("SelectionCleared e2", "PieceSelected a1"));
    EXPECT_EQ(Board(), "Ke1 Pe2 Ra1 ke8 pd3");
}

// The answer adds no move, and so refuses the attempt, but it also sends the king gliding.
TEST_F(ChessBoardTest, ARefusalWaitsForARunningAnimation) {
    SayState(State(Start));
    Tap("e2");
    Tap("e5");
    Host->Take();
    SayState(State({{"king", "Kf1"}, {"rook", "Ra1"}, {"pawn", "Pe2"}, {"foe", "pd3"}, {"enemy", "ke8"}}));
    Settle();
    Tap("a1");
    // Were the refusal lost during the glide, the board would still be waiting for an answer and
    // this tap would report nothing.
    EXPECT_THAT(Host->Take(), ElementsAre("PieceSelected a1"));
}

TEST_F(ChessBoardTest, ADroppedPieceGoesHomeWhenTheAnswerPlaysNothing) {
    SayState(State(Start));
    Drag("e2", "e4");
    // Two more moves at once, ending where they began, give the board no single move to play, yet
    // the pawn dropped on e4 has to get back to e2.
    auto answer = State(Start, {"a1a2", "a2a1"});
    answer.Fen.FenString.clear();
    SayState(answer);
    Settle();
    ExpectAllOnTheirSquares();
    Host->Take();
    Tap("a1");
    EXPECT_THAT(Host->Take(), ElementsAre("PieceSelected a1"));
}

TEST_F(ChessBoardTest, PiecesKeepTheirIdentityInEverySynchronisation) {
    SayState(State(Start));
    Run(1);
    // Two swap their squares, one vanishes, one changes its kind, one is new.
    SayState(State({{"king", "Ka1"}, {"rook", "Re1"}, {"pawn", "Qe2"}, {"enemy", "ke8"}, {"new", "nb8"}}, {"a1a2", "a2a3"}));
    Settle();
    EXPECT_EQ(Board(), "Ka1 Qe2 Re1 ke8 nb8");
}

TEST_F(ChessBoardTest, OnlyTheNewestUpdateWaitsForAnAnimation) {
    SayState(State(Start));
    const Pieces later = {{"king", "Ke1"}, {"rook", "Ra3"}, {"pawn", "Pe4"}, {"enemy", "ke7"}};
    SayState(State({{"king", "Ke1"}, {"rook", "Ra1"}, {"pawn", "Pe4"}, {"foe", "pd3"}, {"enemy", "ke8"}}, {"e2e4"}));
    Run(1);
    SayState(State({{"king", "Ke1"}}, {"e2e4"}));
    SayState(State(later, {"e2e4", "e8e7", "a1a3"}));
    Settle();
    EXPECT_EQ(Board(), "Ke1 Pe4 Ra3 ke7");
}

TEST_F(ChessBoardTest, APawnIsPromotedOnceWhoeverTellsIt) {
    SayState(State({{"king", "Ke1"}, {"pawn", "Pb7"}, {"enemy", "ke8"}}));
    Tap("b7");
    Tap("b8");
    ChessVectaUiStateMessage ask;
    ask.IsPromoting = true;
    Say(ChessActivityMessage::VectaUiState, ask);
    Settle();
    EXPECT_EQ(Board(), "Ke1 Pb8 ke8") << "it is shown there while the learner chooses";
    Host->Take();

    // The third option, right above the square.
    for (Button* button : All<Button>())
        if (button->Object().Parent()->Name == "Options" && button->Object().SiblingIndex() == 3) button->Clicked.Raise();
    EXPECT_THAT(Host->Take(), ElementsAre("PromotionChosen KNIGHT b8"));
    // The knight stands there before the host has confirmed it. The state and the end of the
    // promotion that follow tell of it again, and the long wait makes sure that neither brings
    // back the pawn or adds a second piece.
    EXPECT_EQ(Board(), "Ke1 Nb8 ke8");
    SayState(State({{"king", "Ke1"}, {"pawn", "Nb8"}, {"enemy", "ke8"}}, {"b7b8"}));
    Say(ChessActivityMessage::VectaUiState, ChessVectaUiStateMessage());
    Settle();
    Run(60);
    EXPECT_EQ(Board(), "Ke1 Nb8 ke8");
}

TEST_F(ChessBoardTest, ABrowsedPositionLeavesTheLiveGameAlone) {
    SayState(State(Start, {"e2e4"}));
    ChessMoveHistoryNavigationStateMessage browsing{.HistoryPosition = 0, .DisplayedGameState = State({{"king", "Ke3"}})};
    Say(ChessActivityMessage::MoveHistoryNavigationState, browsing);
    Settle();
    // The live game goes on unseen: the board keeps Ke3, a tap on that king selects nothing, and
    // this position appears once browsing ends.
    SayState(State({{"king", "Ke1"}, {"pawn", "Pe4"}}, {"e2e4", "e8e7"}));
    Tap("e3");
    EXPECT_EQ(Board(), "Ke3");
    EXPECT_THAT(Host->Take(), ElementsAre("BoardTapped"));
    Say(ChessActivityMessage::MoveHistoryNavigationState, ChessMoveHistoryNavigationStateMessage());
    Settle();
    EXPECT_EQ(Board(), "Ke1 Pe4");
}

// The board still shows the earlier position, on which the move would be another piece's or nobody's.
TEST_F(ChessBoardTest, NoMoveIsPlayedOnTheWayBackFromABrowsedPosition) {
    KeptLog log;
    SayState(State(Start));
    SayState(State({{"king", "Ke1"}, {"pawn", "Pe4"}}, {"e2e4"}));
    Settle();
    Say(ChessActivityMessage::MoveHistoryNavigationState,
        ChessMoveHistoryNavigationStateMessage{.HistoryPosition = 0, .DisplayedGameState = State(Start)});
    Run(2);
    // The end of browsing and the live move e4e5 come in the same frame, while the pawn is still
    // shown on e2. Nothing stands on e4, so the board has to take over the new position instead of
    // playing the move.
    Say(ChessActivityMessage::MoveHistoryNavigationState, ChessMoveHistoryNavigationStateMessage());
    SayState(State({{"king", "Ke1"}, {"pawn", "Pe5"}}, {"e2e4", "e4e5"}));
    Settle();
    EXPECT_EQ(Board(), "Ke1 Pe5");
    EXPECT_THAT(log.TakeErrors(), IsEmpty());
}

TEST_F(ChessBoardTest, TellsOfEachMateOnce) {
    auto mate = State(Start);
    mate.KingColorAndSpecialState = {"BLACK", "CHECKMATE"};
    // The second message repeats the mate and is silent; the position without a mate in between
    // makes the last one count as new. No frame runs here, so the report goes out as the message
    // arrives.
    SayState(mate);
    SayState(mate);
    SayState(State(Start));
    SayState(mate);
    EXPECT_THAT(Host->Take(), ElementsAre("KingBoomed", "KingBoomed"));
}

// What no board has must not reach the board's squares.
TEST_F(ChessBoardTest, IgnoresSquaresThatDontExist) {
    auto state = State(Start);
    state.ChessBoardState.PieceIdToPosition["ghost"] = {{.FenSymbol = "q"}, {.Row = 8, .Col = -1}};
    // The eighth rank has eight files too many, and further ranks follow it. Start's rook and
    // pawns are missing from the expected board because this string, unlike the empty one from
    // State(), places pieces itself and names none of those.
    state.Fen.FenString = "4k3/8/8/8/8/8/8/4K3QQQQQQQQ/QQ/QQ/9q w";
    SayState(state);
    Run(1);
    EXPECT_EQ(Board(), "Ke1 ke8");

    state.MoveHistory = {{.From = At("e1"), .To = {.Row = 70, .Col = 3}}};
    SayState(state);
    ChessVectaUiStateMessage ui;
    ui.HighlightedSquares = {{.Row = -1, .Col = 99}, {.Row = INT_MIN, .Col = INT_MIN}};
    ui.PreviousMoveCoordinates = {{}, {.Row = 9, .Col = 9}};
    ui.PointsDifference = {5, 1};
    Say(ChessActivityMessage::VectaUiState, ui);
    Say(ChessActivityMessage::Arrows, ChessArrowsMessage{{{.From = {.Row = 44}}}});
    Settle();
    EXPECT_EQ(Board(), "Ke1 ke8");
}

TEST_F(ChessBoardTest, IsDrawnOnlyAsOftenAsItMoves) {
    // A reference, so each check reads the current value: 8 at rest, 2 while a piece is selected
    // or the king trembles, 1 while a finger is down.
    const int& interval = App.Get<Display>().RenderInterval;
    SayState(State(Start));
    Settle();
    EXPECT_EQ(interval, 8);
    Tap("e2");
    Settle();
    EXPECT_EQ(interval, 2);
    App.Get<Input>().FingerDown(0, Screen("e2"));
    Run(2);
    EXPECT_EQ(interval, 1);
    App.Get<Input>().FingerUp(0, Screen("e2"));
    Settle();
    EXPECT_EQ(interval, 8);

    auto check = State(Start);
    check.KingColorAndSpecialState = {"WHITE", "CHECK"};
    SayState(check);
    Run(5);
    EXPECT_EQ(interval, 2) << "the king trembles";
    Run(60);
    EXPECT_EQ(interval, 8);

    Send(LifecycleAction::EndActivity);
    Settle();
    EXPECT_EQ(interval, 1) << "whoever comes next wants every frame";
}

TEST_F(ChessBoardTest, TurnsRoundForBlackAndStartsOverInPlace) {
    UserColor = "BLACK";
    auto state = State(Start);
    state.CurrentPlayer = "BLACK";
    SayState(state);
    Tap("e8");
    EXPECT_THAT(Host->Take(), ElementsAre("PieceSelected e8"));

    Send(LifecycleAction::StartActivity);
    Run(2);
    EXPECT_EQ(Board().size(), 32 * 4 - 1);
}

// Whatever ends or replaces a board in the middle of a motion, the motion must not come back to it.
TEST_F(ChessBoardTest, StartsOverInTheMiddleOfAMove) {
    SayState(State(Start));
    Drag("e2", "e4");
    const auto moved = State({{"king", "Ke1"}, {"rook", "Ra1"}, {"pawn", "Pe4"}, {"foe", "pd3"}, {"enemy", "ke8"}}, {"e2e4"});
    SayState(moved);
    Run(2);
    Send(LifecycleAction::StartActivity);
    // In one frame the first state sets up the board, the second starts the move e2e4 anew, and
    // the third, which adds no move, has to wait for it. The old glide must not release it early:
    // after 3 frames five pieces still stand.
    SayState(State(Start));
    SayState(moved);
    SayState(State({{"king", "Ke1"}}, {"e2e4"}));
    Run(3);
    EXPECT_EQ(Board(), "Ke1 Pe4 Ra1 ke8 pd3") << "the last state waits for the new move, though the old one has ended";
    Settle();
    EXPECT_EQ(Board(), "Ke1");
}

TEST_F(ChessBoardTest, TheNextGameGetsItsOwnEarlyMessageButNotTheLastOfThisOne) {
    SayState(State(Start));
    // Browsing is still on when this game ends; if it were carried over, the next game would show
    // Ke3.
    Say(ChessActivityMessage::MoveHistoryNavigationState,
        ChessMoveHistoryNavigationStateMessage{.HistoryPosition = 0, .DisplayedGameState = State({{"king", "Ke3"}})});
    Send(LifecycleAction::EndActivity);
    Settle();
    Send(LifecycleAction::StartActivity);
    Settle();
    SayState(State(Start));
    Settle();
    EXPECT_EQ(Board(), "Ke1 Pe2 Ra1 ke8 pd3");

    Send(LifecycleAction::EndActivity);
    // Sent after the end and before the next start, so it belongs to the next game and is kept
    // until that begins.
    SayState(State({{"king", "Kh1"}}));
    Send(LifecycleAction::StartActivity);
    Settle();
    EXPECT_EQ(Board(), "Kh1");
}

TEST_F(ChessBoardTest, WhatTheLearnerHoldsGoesHomeWhenTheHostPlaysSomethingElse) {
    SayState(State(Start));
    auto& input = App.Get<Input>();
    input.FingerDown(0, Screen("a1"));
    Run(2);
    input.FingerMove(0, Screen("c5"));
    Run(20);
    // The host moves the pawn while the rook hangs from the finger at c5. The later release must
    // not count as an attempt, and the rook must be drawn on a1 again, which Board() alone would
    // not prove.
    SayState(State({{"king", "Ke1"}, {"rook", "Ra1"}, {"pawn", "Pe4"}, {"foe", "pd3"}, {"enemy", "ke8"}}, {"e2e4"}));
    Settle();
    input.FingerUp(0, Screen("c5"));
    Run(2);
    EXPECT_THAT(Host->Take(), ElementsAre("PieceSelected a1"));
    ExpectAllOnTheirSquares();
}

TEST_F(ChessBoardTest, EndsInTheMiddleOfAMove) {
    SayState(State(Start));
    SayState(State({{"king", "Kf1"}, {"rook", "Rb1"}, {"pawn", "Pe4"}, {"enemy", "ke8"}}, {"a1a2", "a2a3"}));
    Run(2);
    Send(LifecycleAction::EndActivity);
    Settle();
    EXPECT_EQ(Board(), "");
}

// An answer without a move looks like a refusal until the host asks, in the same frame, what the pawn shall become.
TEST_F(ChessBoardTest, ARequestToPromoteIsNoRefusal) {
    SayState(State({{"king", "Ke1"}, {"pawn", "Pb7"}, {"enemy", "ke8"}}));
    Drag("b7", "b8");
    // No frame runs between these two messages. The refusal has to wait for the rest of the frame,
    // or the pawn would be sent home from b8 before the request is known.
    SayState(State({{"king", "Ke1"}, {"pawn", "Pb7"}, {"enemy", "ke8"}}));
    Say(ChessActivityMessage::VectaUiState, ChessVectaUiStateMessage{.IsPromoting = true});
    Settle();
    EXPECT_EQ(Board(), "Ke1 Pb8 ke8");
    EXPECT_THAT(Host->Take(), ElementsAre("PieceSelected b7", "MoveAttempted b7 b8"));
}

TEST_F(ChessBoardTest, PointsAreShownOnceAndOnlyForMoves) {
    const auto bursts = [this] {
        std::string squares;
        for (const auto* burst : All<CaptureFeedbackDecoration>())
            if (burst->IsSpawned())
                squares += std::to_string(ChessBoardGrid::IndexOf(burst->Square())) + burst->PointsText() + ' ';
        return squares;
    };
    const auto show = [this](const std::vector<std::string>& triggers) {
        ChessVectaUiStateMessage ui;
        auto& list = ui.VectaAssetData.emplace().ViewModelProperties.emplace().ListProperties["point_indicators"].emplace(64);
        list[10] = {.StringProperties = {{"points_db_str", "-3"}}, .TriggerProperties = triggers};
        Say(ChessActivityMessage::VectaUiState, ui);
        Run(1);
    };
    SayState(State(Start));
    show({"correct_db_trig"});
    EXPECT_EQ(bursts(), "") << "nobody has moved yet";

    SayState(State({{"king", "Ke1"}, {"rook", "Ra1"}, {"pawn", "Pe4"}, {"foe", "pd3"}, {"enemy", "ke8"}}, {"e2e4"}));
    // The list still holds the trigger from before the move. One burst is expected, not two, so
    // that trigger counts as seen.
    show({"correct_db_trig", "INCORRECT_db_trig"});
    EXPECT_EQ(bursts(), "10-3 ") << "during the move already";
    Run(200);
    EXPECT_EQ(bursts(), "") << "and not again after it";

    Say(ChessActivityMessage::VectaUiState,
        Json::Parse(R"({"vectaAssetData": {"viewModelProperties": {"listProperties": {"point_indicators": null}}}})"));
    show({"correct_db_trig", "INCORRECT_db_trig", "correct_db_trig"});
    EXPECT_EQ(bursts(), "10-3 ") << "a list that was null resets nothing";
    Run(200);

    ChessVectaUiStateMessage earned{.PointsDifference = {2, 1}};
    // e4 has the index 36: with rows counted down from rank 8 it is in row 4 and column 4, and 4 *
    // 8 + 4 = 36. The same message a second time shows nothing.
    earned.PreviousMoveCoordinates = {{}, At("e4")};
    for (const char* expected : {"36 ", ""}) {
        Say(ChessActivityMessage::VectaUiState, earned);
        Run(1);
        EXPECT_EQ(bursts(), expected) << "a piece is celebrated once for what it earned";
        Run(200);
    }
}

TEST_F(ChessBoardTest, TheBoardStaysClearOfTheButtonAndThePickerOnTheScreen) {
    SayState(State({{"king", "Ke1"}, {"pawn", "Ph7"}, {"enemy", "ke8"}}));
    Drag("h7", "h8");
    Say(ChessActivityMessage::VectaUiState, ChessVectaUiStateMessage{.IsPromoting = true});
    for (const glm::ivec2& size : {glm::ivec2(768, 1024), {700, 700}, {844, 390}, {320, 568}}) {
        SCOPED_TRACE(size.x);
        ScreenSize = size;
        Run(4);
        const float square = Screen("b8").x - Screen("a8").x;
        const Rect button = ScreenRectOf("Dismiss"), picker = ScreenRectOf("Promotion"),
                   screen{0, 0, float(size.x), float(size.y)};
        // The button may be left of the board or above it, where y grows upwards. Half a square
        // leads from the centre of a8 to the board's edge.
        EXPECT_TRUE(button.Max().x <= Screen("a8").x - square / 2 || button.Min().y >= Screen("a8").y + square / 2);
        EXPECT_TRUE(screen.Contains(picker.Min()) && screen.Contains(picker.Max()));
        EXPECT_GT(picker.Max().x, Screen("h8").x) << "it stays at its square";
        EXPECT_LT(std::abs(picker.Centre().y - Screen("h8").y), picker.Height / 2 + square);
    }
}

TEST_F(ChessBoardTest, WhoeverPromotesCanStillLeave) {
    SayState(State({{"king", "Ke1"}, {"pawn", "Pa7"}, {"enemy", "ke8"}}));
    // On a8 the picker comes close to the corner where the Dismiss button is, so here the two are
    // checked against each other.
    Drag("a7", "a8");
    Say(ChessActivityMessage::VectaUiState, ChessVectaUiStateMessage{.IsPromoting = true});
    for (const glm::ivec2& size : {glm::ivec2(1024, 1366), {390, 844}, {320, 480}, {844, 390}}) {
        SCOPED_TRACE(size.x);
        ScreenSize = size;
        Run(4);
        const Rect picker = ScreenRectOf("Promotion"), screen{0, 0, float(size.x), float(size.y)};
        EXPECT_FALSE(picker.Overlaps(ScreenRectOf("Dismiss")));
        EXPECT_TRUE(screen.Contains(picker.Min()) && screen.Contains(picker.Max()));
        EXPECT_FALSE(picker.Contains(Screen("a8"))) << "it hides no pawn";
    }
}

TEST_F(ChessBoardTest, AScreenWithoutPixelsForAWhileChangesNothing) {
    const auto places = [&] { return std::vector{Screen("a1"), Screen("h8"), ScreenRectOf("Dismiss").Min()}; };
    const auto before = places();
    // Sizes without an area, also with just one side of zero, must leave no mark on the layout.
    // The first half takes the pixels from a running board, the second has none while the board is
    // set up.
    for (const glm::ivec2& size : {glm::ivec2(0, 0), {270, 0}, {0, 480}}) {
        SCOPED_TRACE(size.x);
        ScreenSize = size;
        Run(3);
        ScreenSize = {390, 844};
        Run(3);
        EXPECT_EQ(places(), before);

        Send(LifecycleAction::EndActivity);
        ScreenSize = size;
        Settle();
        Send(LifecycleAction::StartActivity);
        Settle();
        ScreenSize = {390, 844};
        Run(3);
        EXPECT_EQ(places(), before) << "it had none when the board was set up";
    }
}

TEST_F(ChessBoardTest, TheMockResponderStartsTheBoardAndPlaysEveryMove) {
    Send(LifecycleAction::EndActivity);
    Settle();
    // From SetResponder() on the mock answers in place of the test's Host, so the moves are
    // checked on the board and not through Take().
    auto& platform = dynamic_cast<MockEngioBridgePlatform&>(*Host->Receiver);
    platform.SetResponder(MakeAlone<ChessMockResponder>());
    platform.Initialize().Forget();
    Settle();
    Tap("e2");
    Tap("e3");
    Settle();
    // White can move a second time only when the turn has come back, so the mock must have
    // answered the first move.
    Drag("e3", "e4");
    Settle();
    // Sorting puts the white pawns side by side, so this shows the pawn on e4 without depending on
    // where Black has moved.
    EXPECT_THAT(Board(), testing::HasSubstr("Pd2 Pe4 Pf2"));
    ExpectAllOnTheirSquares();
}

}  // namespace
