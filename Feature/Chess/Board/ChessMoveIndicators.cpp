/*
 * Marks the selected piece and its targets with pulsing decorations from the factory, and passes
 * the squares it can capture to the overlays as one list. The decorations on show are remembered
 * in _held, which Show and Clear empty before anything else, so marks of two selections don't mix.
 * Initialize must come before Show, which uses both references unchecked.
 */
#include "Board/ChessMoveIndicators.h"

#include "Animation/DecorationAnimations.h"
#include "Board/ChessSquareOverlays.h"
#include "Common/Errors.h"
#include "Items/BoardDecoration.h"
#include "Items/ChessBoardItemFactory.h"
#include "Items/ChessPiece.h"

// Marks are drawn below the pieces, so one on an occupied square must reach out around its piece.
static constexpr float ScaleAroundPiece = 0.72f;

void ChessMoveIndicators::Initialize(ChessBoardItemFactory& factory, ChessSquareOverlays& overlays) {
    _factory = factory;
    _overlays = overlays;
}

void ChessMoveIndicators::Show(const ChessPiece& piece, const PieceAt& pieceAt, const LegalityOf& legalityOf,
                               bool showMoveTargets) {
    ReleaseHeld();
    const BoardSquare from = piece.Square();
    HoldPulsing(DecorationType::OriginRing, from);

    std::vector<BoardSquare> captures;
    // With showMoveTargets off the loop doesn't run, and the empty list passed on below removes
    // the captures shown before.
    for (int index = 0; showMoveTargets && index < ChessBoardGrid::SquareCount; ++index) {
        const BoardSquare to = ChessBoardGrid::IndexToDisplay(index);
        if (to == from) continue;
        const ChessMoveLegality legality = legalityOf(from, to);
        if (legality == ChessMoveLegality::Illegal)
            HoldPulsing(DecorationType::IllegalMoveDot, to, pieceAt(to) ? ScaleAroundPiece : 0);
        // A legality of None gets no mark at all. A legal target occupied by a piece of the same
        // color gets none either.
        if (legality != ChessMoveLegality::Legal) continue;
        const ChessPiece* taken = pieceAt(to);
        if (!taken)
            HoldPulsing(DecorationType::MoveDot, to);
        else if (taken->Color() != piece.Color())
            captures.push_back(to);
    }
    _overlays->SetCaptureSquares(std::move(captures));
}

void ChessMoveIndicators::Clear() {
    ReleaseHeld();
    if (const auto overlays = _overlays.Lock()) overlays->SetCaptureSquares({});
}

void ChessMoveIndicators::ReleaseHeld() {
    // The list is emptied before the first Despawn, so nothing that runs during it can find a
    // decoration already given back.
    for (const auto& held : std::exchange(_held, {}))
        if (const auto factory = _factory.Lock()) factory->Decorations().Despawn(held);
}

void ChessMoveIndicators::HoldPulsing(DecorationType type, BoardSquare square, float extraScale) {
    BoardDecoration& decoration = _factory->Decorations().Spawn(type, square);
    auto* pulse = decoration.GetAnimation<DecorationPulseAnimation>();
    if (!pulse) throw InvalidOperation("Move indicators require a pulse animation");
    pulse->Play({decoration, square}, extraScale);
    _held.emplace_back(decoration);
}
