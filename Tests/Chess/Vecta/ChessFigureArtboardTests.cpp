/*
 * Compares pictures of the chess figure, pixel by pixel, to find out what its animations show. The
 * tests steer the figure through the numbers and triggers of its view model, move time on and hold
 * the result against another drawing.
 */
#include "Display/Texture.h"
#include "Vecta/ChessFigureArtboard.h"
#include "Vecta/ChessPieceArtboard.h"

#include <gtest/gtest.h>

namespace {

struct ChessFigureArtboardTest : testing::Test {
    std::shared_ptr<ChessFigureArtboard> Piece = MakeAlone<ChessFigureArtboard>();
    // Refers into Piece, so it has to be declared after it.
    VectaProperties& ViewModel = *Piece->ViewModelInstance();

    static std::vector<std::uint32_t> Look(ChessFigureArtboard& piece) {
        Picture picture(100, 100);
        VectorPainter painter(picture);
        painter.Move({-50, -50});
        piece.Draw(painter);
        return picture.Pixels;
    }
    // Draws a second figure that has just been given its type and was never advanced, which serves
    // as the picture of that type at rest.
    static std::vector<std::uint32_t> LookOf(ChessPieceType type) {
        const auto other = MakeAlone<ChessFigureArtboard>();
        other->ViewModelInstance()->GetNumber(ChessPieceArtboard::PieceType)->Set(ChessPieceArtboard::ToPieceType(type));
        return Look(*other);
    }
    std::vector<std::uint32_t> LookAfter(float seconds) {
        for (float passed = 0; passed < seconds; passed += 0.05f) Piece->Advance(0.05f);
        return Look(*Piece);
    }
};

// The host's word on the new type comes only when the jump is over.
TEST_F(ChessFigureArtboardTest, APawnJumpsIntoWhatItIsPromotedTo) {
    EXPECT_EQ(Look(*Piece), LookOf(ChessPieceType::Pawn));
    ViewModel.GetTrigger(ChessPieceArtboard::PromoteToKnight)->Fire();
    EXPECT_TRUE(Piece->IsMoving());
    // The figure already looks like a knight although PieceType still says pawn. Setting the
    // number afterwards must leave the picture as it is.
    EXPECT_EQ(LookAfter(1), LookOf(ChessPieceType::Knight));
    EXPECT_FALSE(Piece->IsMoving());
    ViewModel.GetNumber(ChessPieceArtboard::PieceType)->Set(ChessPieceArtboard::ToPieceType(ChessPieceType::Knight));
    EXPECT_EQ(Look(*Piece), LookOf(ChessPieceType::Knight));
}

TEST_F(ChessFigureArtboardTest, AKingComesToRestInEveryState) {
    ViewModel.GetNumber(ChessPieceArtboard::PieceType)->Set(ChessPieceArtboard::ToPieceType(ChessPieceType::King));
    const auto calm = Look(*Piece);
    const auto mode = ViewModel.GetNumber(ChessPieceArtboard::KingMode);
    for (const auto state : {ChessKingState::Check, ChessKingState::Checkmate}) {
        mode->Set(ChessPieceArtboard::ToKingMode(state));
        // Each state has to settle within a second into a look that differs from the calm one.
        EXPECT_NE(LookAfter(1), calm);
        EXPECT_FALSE(Piece->IsMoving());
    }
    mode->Set(0);
    // No time passes here: going back to mode 0 restores the calm look at once.
    EXPECT_EQ(Look(*Piece), calm);
    ViewModel.GetTrigger(ChessPieceArtboard::WrongMove)->Fire();
    EXPECT_NE(LookAfter(0.1f), calm);
    EXPECT_EQ(LookAfter(1), calm);
}

}  // namespace
