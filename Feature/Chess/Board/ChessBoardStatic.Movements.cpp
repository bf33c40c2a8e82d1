// Moves and refusals, played. While pieces are on their way, what the host says waits.
#include "Board/ChessBoardStatic.h"

#include "Activity/ChessLog.h"
#include "Animation/PieceAnimations.h"
#include "Board/ChessBoardSorting.h"
#include "Items/ChessPiece.h"

// A newer motion, or a new board, takes this one's place.
CancelToken ChessBoardStatic::BeginMotion() {
    _motion.emplace(*this);
    return _motion->Ended();
}

Task<> ChessBoardStatic::Arrive(std::vector<BoardAnimationHandle> ways, Pieces pieces, CancelToken motion) {
    for (const auto& way : ways) co_await way.Until(motion);
    for (ChessPiece* piece : pieces)
        if (piece->IsSpawned()) piece->SetSortingOrder(ChessBoardSorting::RestingPieceSortingOrder);  // else it was promoted
    EndMotion();
}

void ChessBoardStatic::EndMotion() {
    _motion.reset();
    if (_state.HasWaiting) CatchUp();
    if (const auto waiting = std::exchange(_state.WaitingUiState, std::nullopt)) ApplyVectaUiState(*waiting);
}

void ChessBoardStatic::PerformMove(ChessPiece& piece, const ChessMove& move) {
    const bool wasDropped = _state.Attempt && _state.Attempt->WasDropped && _state.Attempt->Move == move.Squares();
    if (wasDropped) _state.Attempt.reset();  // so that it glides on from where it lies
    PutDown();
    piece.ClearSelectionPop();

    const BoardMove own{piece.Square(), ToDisplay(move.To)};
    ChessPiece* rook = TryGetCastlingRook(move);
    ChessPiece* captured = _pieces.At(move.CapturePosition ? ToDisplay(*move.CapturePosition) : own.To);
    if (captured && captured != &piece && captured != rook) _pieces.Remove(*captured);

    const CancelToken motion = BeginMotion();
    _pieces.Move(piece, own.To);
    if (!rook) {
        const auto glide = wasDropped ? piece.AnimateDragMove(own.To) : piece.AnimateTapMove(own.From, own.To);
        return Arrive({glide}, {&piece}, motion).Forget();
    }
    const BoardMove rookMove{rook->Square(), ToDisplay(*move.MoveType.NewRookPosition)};
    _pieces.Move(*rook, rookMove.To);
    const auto both = _castling->Play({{piece, own.To, own.From}, {*rook, rookMove.To, rookMove.From}}, wasDropped);
    Arrive({both}, {&piece, rook}, motion).Forget();
}

ChessPiece* ChessBoardStatic::TryGetCastlingRook(const ChessMove& move) const {
    const auto &from = move.MoveType.RookPosition, &to = move.MoveType.NewRookPosition;
    if (!_castling || !ChessWire::IsCastle(move.MoveType) || !from || !to || !ToDisplay(*to).IsOnBoard()) return nullptr;
    ChessPiece* rook = _pieces.At(ToDisplay(*from));
    if (!rook) ChessLog.Warning("Castle with no rook on origin (" + move.MoveName + ")");
    return rook;
}

// The selected piece is on its way back to its square, and the host hears of it when it has arrived.
void ChessBoardStatic::ReturnHome(BoardAnimationHandle way) {
    ChessPiece& piece = *_state.Selected->Piece;
    _state.Selected.reset();
    _state.Attempt.reset();
    _indicators->Clear();
    piece.ClearSelectionPop();
    ArriveHome(piece, std::move(way), BeginMotion()).Forget();
}

Task<> ChessBoardStatic::ArriveHome(ChessPiece& piece, BoardAnimationHandle way, CancelToken motion) {
    co_await way.Until(motion);
    piece.SetSortingOrder(ChessBoardSorting::RestingPieceSortingOrder);
    SelectionCleared.Raise(_coordinates.DisplayToKmp(piece.Square()));
    EndMotion();
}
