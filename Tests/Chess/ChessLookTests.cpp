// What a player sees on the board besides the pieces.
#include "Board/ChessBoardSurface.h"
#include "Chess/ChessBoardFixture.h"
#include "Display/MeshRenderer.h"
#include "Theme/KivoTheme.h"
#include "Widgets/VectaPanel.h"

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;
using testing::UnorderedElementsAre;

namespace {

using ChessLookTest = ChessBoardTest;

TEST_F(ChessLookTest, PiecesAreSharpFromTheFirstPicture) {
    // Exactly 32 changes means that no piece was drawn coarsely first and refined in a later
    // frame.
    for (const VectaPanel* panel : All<VectaPanel>())
        if (panel->Object().Name == "Pieces") EXPECT_EQ(panel->ChangedWidgets(), 32) << "drawn once, as fine as they stay";
}

TEST_F(ChessLookTest, MarksWhereASelectedPieceMayGo) {
    SayState(State(Start));
    Tap("e2");
    // The ring needs no answer from the host; the other marks wait for the list of moves.
    EXPECT_THAT(Shown(), ElementsAre("OriginRing e2"));
    // The mark depends on the list and on the square: e3 and e4 are empty and get dots, d3 holds a
    // black pawn and gets the capture mark, and f3 comes from the second list, the illegal moves.
    SayMoves(State(Start), "e2", {"e3", "e4", "d3"}, {"f3"});
    Run(1);
    EXPECT_THAT(Shown(),
                UnorderedElementsAre("OriginRing e2", "MoveDot e3", "MoveDot e4", "CaptureOverlay d3", "IllegalMoveDot f3"));

    // Beside the board nothing is meant.
    App.Get<Input>().FingerDown(0, Screen("a1") - Vector2(0, 100));
    Run(1);
    App.Get<Input>().FingerUp(0, Screen("a1") - Vector2(0, 100));
    Run(2);
    EXPECT_THAT(Shown(), IsEmpty());
    EXPECT_THAT(Host->Take(), ElementsAre("PieceSelected e2", "SelectionCleared e2"));
}

TEST_F(ChessLookTest, AHeldPieceHangsInFrontAndLiesStraightWhenDropped) {
    SayState(State(Start));
    auto& input = App.Get<Input>();
    input.FingerDown(0, Screen("e2"));
    Run(2);
    SayMoves(State(Start), "e2", {"e3", "d3"});
    Host->Take();
    // A hover is reported when the finger enters a legal square. The second e3 is no change, c3 is
    // not legal, and the last d3 counts again because the finger had left it, which makes three
    // reports from five moves.
    for (const char* square : {"e3", "e3", "d3", "c3", "d3"}) {
        input.FingerMove(0, Screen(square));
        Run(3);
    }
    EXPECT_THAT(Host->Take(), ElementsAre("LegalMoveHovered e3", "LegalMoveHovered d3", "LegalMoveHovered d3"));
    EXPECT_THAT(Shown(), testing::IsSupersetOf({"In front: Pe2", "Tilted: Pe2"}));
    input.FingerUp(0, Screen("d3"));
    // Two frames are enough, and the host has not answered the drop: the piece must lie flat
    // without waiting for it.
    Run(2);
    EXPECT_THAT(Shown(), Not(testing::AnyOf(Contains("In front: Pe2"), Contains("Tilted: Pe2"))));
}

TEST_F(ChessLookTest, ShowsWhatTheHostPointsAtUntilItStops) {
    SayState(State(Start));
    ChessVectaUiStateMessage state;
    state.HighlightedSquares = {At("a1"), At("b2")};
    // Of these two squares only d3, where the move ended, gets an overlay.
    state.PreviousMoveCoordinates = {At("d4"), At("d3")};
    Say(ChessActivityMessage::VectaUiState, state);
    Say(ChessActivityMessage::Arrows, ChessArrowsMessage{{{.From = At("e2"), .To = At("e4")}}});
    Run(1);
    EXPECT_THAT(Shown(), UnorderedElementsAre("HintOverlay a1", "HintOverlay b2", "PreviousMoveOverlay d3", "Arrow to e4"));
    // An empty state clears the hints and the previous move. The arrow stays because it came in a
    // message of its own.
    Say(ChessActivityMessage::VectaUiState, ChessVectaUiStateMessage());
    Run(1);
    EXPECT_THAT(Shown(), ElementsAre("Arrow to e4"));

    // Set before the next state, which turns the board for a learner who plays black.
    UserColor = "BLACK";
    SayState(State(Start));
    Run(1);
    EXPECT_THAT(Shown(), IsEmpty()) << "on a board that was turned round they would point elsewhere";
}

TEST_F(ChessLookTest, ACapturedPieceIsGoneAtOnce) {
    SayState(State({{"king", "Ke1"}, {"pawn", "Pd2"}, {"enemy", "qd8"}}, {"d3d2"}));
    // No frame runs between the two states. The pawn is missing from the second one, and after a
    // single frame it must be gone, with the queen already counted on d2.
    SayState(State({{"king", "Ke1"}, {"enemy", "qd2"}}, {"d3d2", "d8d2"}));
    Run(1);
    EXPECT_EQ(Board(), "Ke1 qd2");
    EXPECT_THAT(Shown(), ElementsAre("PreviousMoveOverlay d2"));
}

TEST_F(ChessLookTest, AsksByTheHostsTitleWhatAPawnShallBecome) {
    const Pieces before = {{"king", "Ke1"}, {"pawn", "Pb7"}, {"enemy", "ke8"}};
    SayState(State(before));
    Tap("b7");
    Tap("b8");
    ChessVectaUiStateMessage ask{.IsPromoting = true};
    // Both nested optionals have to be filled before the title can be stored under its key.
    ask.VectaAssetData.emplace().ViewModelProperties.emplace().StringProperties["pawn_promotion_db_str"] = "Choose well!";
    Say(ChessActivityMessage::VectaUiState, ask);
    Settle();
    EXPECT_THAT(Shown(), ElementsAre("Asks: Choose well!"));

    for (Button* button : All<Button>())
        if (button->Object().Name == "Queen") button->Clicked.Raise();
    // The answer holds two moves, the promotion and the black king's reply, so it is white's turn
    // again.
    const Pieces after = {{"king", "Ke1"}, {"pawn", "Qb8"}, {"enemy", "ke7"}};
    SayState(State(after, {"b7b8", "e8e7"}));
    Say(ChessActivityMessage::VectaUiState, ChessVectaUiStateMessage());
    // After 30 frames the tap is ignored because the promoted piece is still in motion; 60 frames
    // later the same tap selects the king.
    Run(30);
    Host->Take();
    Tap("e1");
    EXPECT_THAT(Host->Take(), IsEmpty()) << "the new piece still jumps";
    Run(60);
    Tap("e1");
    EXPECT_THAT(Host->Take(), ElementsAre("PieceSelected e1"));
}

TEST_F(ChessLookTest, TakesItsColorsFromTheThemeAndItsCornersFromTheHost) {
    const auto& surface = *All<ChessBoardSurface>().front();
    // Reads the first color of the mesh anew at each call, so a change of theme shows up in the
    // comparison.
    const auto color = [&] { return surface.Object().Find<MeshRenderer>()->GetMesh()->Colors.front(); };
    SayState(State(Start));
    Settle();
    const Color32 light = color();
    auto& display = App.Get<Display>();
    // The board has settled, so a frame drawn now comes from the message. Exactly one is expected
    // for either value: none would leave the old look on screen, more would mean that the board
    // keeps drawing while idle.
    for (const bool isRounded : {false, true}) {
        const int drawn = display.DrawnFrames();
        Say(ChessActivityMessage::Appearance, ChessAppearanceMessage{isRounded});
        Run(1);
        EXPECT_EQ(surface.SideFrameVisible(), isRounded);
        EXPECT_EQ(display.DrawnFrames(), drawn + 1) << "an idle board shows at once what the host says";
    }
    Settle();
    const int drawn = display.DrawnFrames();
    // The returned task is not awaited; the frame that follows has to show the new theme. Going
    // back to light must restore the very same color.
    Host->Receiver->ReceiveMessage(BridgeMessage::Traits{TraitsLayout::Dark}).Forget();
    Run(1);
    EXPECT_NE(color(), light);
    EXPECT_EQ(display.DrawnFrames(), drawn + 1);
    Host->Receiver->ReceiveMessage(BridgeMessage::Traits{TraitsLayout::Light}).Forget();
    Run(1);
    EXPECT_EQ(color(), light);
}

}  // namespace
