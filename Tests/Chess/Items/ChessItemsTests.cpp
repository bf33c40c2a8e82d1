/*
 * Plays the chess board's pieces and decorations on an offscreen surface and checks how their
 * animations begin, finish and get cut short. The fixture builds the board items from their
 * template, hands the factory the animation registry and steps the engine once. The tests then
 * spawn from the factory's pools and move time on with Run. Because the registry belongs to the
 * fixture, a test can also ask it whether some motion is still going on.
 */
#include "Animation/ChessBoardAnimationRegistry.h"
#include "Animation/DecorationAnimations.h"
#include "Animation/PieceAnimations.h"
#include "Application/CoreComponents.h"
#include "ChessComponents.h"
#include "Display/Surface.h"
#include "Facilities/Facilities.h"
#include "Items/BoardArrowDecoration.h"
#include "Items/ChessBoardItemFactory.h"
#include "Items/ChessPiece.h"
#include "Runtime/Engine.h"
#include "Scene/ComponentTypes.h"
#include "Scene/Scenes.h"
#include "Scene/Template.h"
#include "Support/KeptLog.h"
#include "Support/TemporaryFolder.h"
#include "Vecta/ChessPieceVectaController.h"
#include "Widgets/VectaPlayer.h"

#include <gtest/gtest.h>

namespace {

// The pools and templates as the scene has them.
struct ChessItemsTest : testing::Test {
    ChessItemsTest() {
        AddFacilities(App, std::make_unique<OffscreenSurface>(100, 100), {{Files.Path + "/data", Files.Path + "/cache"}, true});
        AddCoreComponents(App.Get<ComponentTypes>());
        AddChessComponents(App.Get<ComponentTypes>());
        AddChessArtboards(App.Get<VectaPlayer>());
        Factory =
            App.Get<Scenes>().Instantiate(*App.Get<Assets>().Load<Template>("Chess/Items.json")).Find<ChessBoardItemFactory>();
        Factory->Initialize(Registry);
        App.Step();
    }
    // Time moves in steps of 0.05 s, rounded up to whole steps: Run(0.15) makes three of them.
    // Over longer spans, rounding in the sum can add one step more, so the tests check well away
    // from the end of an animation.
    void Run(double seconds) {
        for (double passed = 0; passed < seconds; passed += 0.05) App.Step(0.05);
    }

    KeptLog Log;
    TemporaryFolder Files;
    ChessBoardAnimationRegistry Registry;
    // Declared after the log, the folder and the registry: the engine is built on top of them and,
    // as members are destroyed in reverse order, goes before them.
    Engine App;
    ChessBoardItemFactory* Factory = nullptr;
};

TEST_F(ChessItemsTest, ThereIsAPoolForEveryPiece) {
    for (const auto color : {ChessPieceColor::White, ChessPieceColor::Black})
        for (int type = 0; type < 6; ++type) {
            // Both colours spawn on the same squares, {0, 0} to {0, 5}, and nothing is taken back
            // in between.
            const ChessPiece* piece = Factory->Pieces().SpawnPiece(color, ChessPieceType(type), {0, type});
            ASSERT_TRUE(piece);
            EXPECT_EQ(piece->Color(), color);
            EXPECT_EQ(piece->Type(), ChessPieceType(type));
            EXPECT_EQ(piece->StateController() != nullptr, piece->Type() == ChessPieceType::King);
        }
    Run(0.1);
    EXPECT_TRUE(Log.TakeErrors().empty());
}

TEST_F(ChessItemsTest, DotsAndRingsPulseAndArrowsDrawThemselves) {
    for (const auto type : {DecorationType::MoveDot, DecorationType::IllegalMoveDot, DecorationType::OriginRing})
        EXPECT_TRUE(Factory->Decorations().Spawn(type, {3, 3}).GetAnimation<DecorationPulseAnimation>());
    EXPECT_TRUE(Factory->Decorations().SpawnArrow().GetAnimation<DecorationArrowDrawAnimation>());
}

TEST_F(ChessItemsTest, AMoveCutShortLandsOrStopsAsAsked) {
    ChessPiece& rook = *Factory->Pieces().SpawnPiece(ChessPieceColor::White, ChessPieceType::Rook, {7, 0});
    const auto place = [&] { return rook.GetTransform().Position(); };
    rook.AnimateTapMove({7, 0}, {0, 0});
    // Complete puts the rook on its target even though no step has run yet; the half second that
    // follows shows that the ended glide doesn't move it again.
    rook.TerminateAll(AnimationTerminationMode::Complete);  // before the glide has begun
    Run(0.5);
    EXPECT_EQ(place(), ChessBoardGrid::SquareToWorld({0, 0}));

    rook.AnimateTapMove({0, 0}, {7, 0});
    Run(0.15);
    rook.TerminateAll(AnimationTerminationMode::Cancel);
    const Vector3 stopped = place();
    Run(0.5);
    EXPECT_EQ(place(), stopped);
    // Standing still would also hold for a rook that had already arrived, so this asks for a place
    // short of the board's edge.
    EXPECT_LT(std::abs(stopped.y), 3.5f);
}

TEST_F(ChessItemsTest, KingAndRookCastleAsOne) {
    ChessPiece& king = *Factory->Pieces().SpawnPiece(ChessPieceColor::White, ChessPieceType::King, {7, 4});
    ChessPiece& rook = *Factory->Pieces().SpawnPiece(ChessPieceColor::White, ChessPieceType::Rook, {7, 0});
    auto& castling = Factory->Object().Add<BoardCastlingAnimation>();
    const auto play = [&] {
        // Each part names its target first and its origin second, the other way round from
        // AnimateTapMove: the king goes from {7, 4} to {7, 2}.
        const auto run = castling.Play({{king, {7, 2}, {7, 4}}, {rook, {7, 3}, {7, 0}}}, false);
        Run(0.15);
        EXPECT_TRUE(run.IsActive()) << "the moves of its parts don't end it";
        return run;
    };
    play();
    // Cancelling the king alone has to stop the rook as well, or the two would end up in a
    // half-finished castling.
    king.TerminateAll(AnimationTerminationMode::Cancel);
    const Vector3 stopped = rook.GetTransform().Position();
    Run(0.5);
    EXPECT_EQ(rook.GetTransform().Position(), stopped);

    // The second run starts from the origin squares again, so what the cancelled one left behind
    // must not matter. Complete lands both pieces at once, without another step.
    play().Complete();
    EXPECT_EQ(king.GetTransform().Position(), ChessBoardGrid::SquareToWorld({7, 2}));
    EXPECT_EQ(rook.GetTransform().Position(), ChessBoardGrid::SquareToWorld({7, 3}));
    EXPECT_FALSE(Registry.HasActiveMotion());
}

// Both are pooled: what one run leaves behind must not spoil the next.
TEST_F(ChessItemsTest, BurstsOfPointsEndByThemselves) {
    for (int run = 0; run < 2; ++run)
        for (const auto type : {DecorationType::Celebration, DecorationType::OpponentCaptures}) {
            const auto burst = Factory->Decorations().PlayCaptureFeedback(type, {3, 3}, "+3");
            // The burst must still be running after 0.4 s and be over 1.5 s later, without a call
            // that ends it.
            Run(0.4);
            EXPECT_TRUE(burst.IsActive());
            Run(1.5);
            EXPECT_FALSE(burst.IsActive());
        }
    EXPECT_FALSE(Registry.HasActiveMotion() || Registry.HasAmbientMotion());
    EXPECT_TRUE(Log.TakeErrors().empty());
}

}  // namespace
