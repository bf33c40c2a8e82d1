// What the learner does: taking pieces, dragging them, and asking for moves.
#include "Board/ChessBoardStatic.h"

#include "Board/ChessBoardSorting.h"
#include "Board/ChessInputRecognizer.h"
#include "Items/ChessPiece.h"
#include "Loop/Clocks.h"

namespace {

constexpr double PatienceSeconds = 1;  // for which a finger on a piece waits until that can be taken

}  // namespace

void ChessBoardStatic::OnPressed(const Vector3& world) {
    const Mode mode = CurrentMode();
    _state.Finger = {world, _clocks->Game(), mode != Mode::Playing && mode != Mode::Browsing};
    if (mode == Mode::Browsing) BoardTapped.Raise();
    if (mode == Mode::Playing) PressSquare(ChessBoardGrid::WorldToSquare(world));
}

void ChessBoardStatic::PressSquare(std::optional<BoardSquare> square) {
    ChessPiece* piece = square ? _pieces.At(*square) : nullptr;
    if (_state.Selected && _state.Selected->Piece == piece) {
        _state.Selected->EndsOnRelease = true;  // unless a drag begins first
    } else if (!square || (piece && piece->Color() == _state.Game->UserColor)) {
        if (_state.Selected) DeselectPiece();
        if (piece) SelectPiece(*piece);
    } else if (_state.Selected) {
        TryMovePiece(*square, false);
    } else if (!piece) {
        BoardTapped.Raise();
    }
}

// Whoever is quicker than the board holds the piece as soon as that is possible.
void ChessBoardStatic::TakeEarlyPress() {
    auto& finger = _state.Finger;
    if (!finger || !finger->IsEarly || CurrentMode() != Mode::Playing) return;
    finger->IsEarly = false;
    const auto square = ChessBoardGrid::WorldToSquare(finger->At);
    ChessPiece* piece = square ? _pieces.At(*square) : nullptr;
    const bool isPatient = _clocks->Game() - finger->Time <= PatienceSeconds;
    if (!isPatient || !piece || piece->Color() != _state.Game->UserColor) return;
    SelectPiece(*piece);
    if (_input->IsDragging()) StartDrag();
}

void ChessBoardStatic::SelectPiece(ChessPiece& piece) {
    _state.Selected = {.Piece = &piece};
    piece.AnimateSelect();
    ShowIndicators();
    PieceSelected.Raise(_coordinates.DisplayToKmp(piece.Square()));
}

void ChessBoardStatic::DeselectPiece() {
    const BoardSquare square = _state.Selected->Piece->Square();
    PutDown();
    SelectionCleared.Raise(_coordinates.DisplayToKmp(square));
}

// What the learner has taken or asked for counts no longer. A piece that is off its square is back there at once.
void ChessBoardStatic::PutDown() {
    _indicators->Clear();
    const auto attempt = std::exchange(_state.Attempt, std::nullopt);
    const auto selected = std::exchange(_state.Selected, std::nullopt);
    if (!selected) return;
    ChessPiece& piece = *selected->Piece;
    if (selected->Drag || (attempt && attempt->WasDropped)) {
        piece.GetTransform().SetRotation(NoRotation);
        piece.SetGroundPosition(ChessBoardGrid::SquareToWorld(piece.Square()));
    }
    piece.AnimateDeselect();
}

void ChessBoardStatic::StartDrag() {
    if (!_state.Selected || CurrentMode() != Mode::Playing) return;
    ChessPiece& piece = *_state.Selected->Piece;
    _state.Selected->EndsOnRelease = false;
    _state.Selected->Drag.emplace(piece, _state.Finger->At, _drag);
    piece.SetSortingOrder(ChessBoardSorting::DraggedPieceSortingOrder);
}

void ChessBoardStatic::MoveDrag(const Vector3& world) {
    if (!_state.Selected || !_state.Selected->Drag) return;
    _state.Selected->Drag->Move(world, _clocks->Delta());
    const BoardSquare square = ChessBoardGrid::WorldToSquare(world).value_or(NoSquare);
    const bool isEntered = _state.Selected->Drag->Enters(square);
    if (isEntered && GetMoveLegality(_state.Selected->Piece->Square(), square) == ChessMoveLegality::Legal)
        LegalMoveHovered.Raise(_coordinates.DisplayToKmp(square));
}

void ChessBoardStatic::OnReleased(const Vector3& world) {
    _state.Finger.reset();
    if (!_state.Selected) return;
    _state.Selected->IsNew = false;
    if (_state.Selected->Drag)
        EndDrag(world);
    else if (_state.Selected->EndsOnRelease)
        DeselectPiece();
}

void ChessBoardStatic::EndDrag(const Vector3& world) {
    ChessPiece& piece = *_state.Selected->Piece;
    const auto square = ChessBoardGrid::WorldToSquare(world);
    if (square == piece.Square()) return DeselectPiece();
    _state.Selected->Drag.reset();
    piece.GetTransform().SetRotation(NoRotation);
    piece.SetSortingOrder(ChessBoardSorting::RestingPieceSortingOrder);
    square ? TryMovePiece(*square, true) : ReturnHome(piece.AnimateShakeBack(piece.Square(), NoSquare));
}

// The press has meant nothing: a held piece goes home like one that is dropped beside the board, and one that was only touched is
// left alone.
void ChessBoardStatic::OnCancelled() {
    _state.Finger.reset();
    if (!_state.Selected) return;
    _state.Selected->EndsOnRelease = false;
    if (_state.Selected->Drag)
        EndDrag(Vector3(ChessBoardGrid::Size));
    else if (_state.Selected->IsNew)
        DeselectPiece();
}

void ChessBoardStatic::TryMovePiece(BoardSquare to, bool wasDropped) {
    const BoardMove move{_coordinates.DisplayToKmp(_state.Selected->Piece->Square()), _coordinates.DisplayToKmp(to)};
    _state.Attempt = {.Move = move, .EndTime = _clocks->Game() + ChessBoardState::SilenceSeconds, .WasDropped = wasDropped};
    MoveAttempted.Raise(move);
}

// The host hasn't played the move. Only a refused piece shakes its head.
void ChessBoardStatic::EndAttempt() {
    const auto attempt = *_state.Attempt;
    ChessPiece& piece = *_state.Selected->Piece;
    if (!attempt.IsRefused) return ReturnHome(piece.AnimateDragMove(piece.Square()));
    _state.LastRefusal = _clocks->Game();
    const BoardSquare refused = attempt.WasDropped ? NoSquare : _coordinates.KmpToDisplay(attempt.Move.To);
    ReturnHome(piece.AnimateShakeBack(piece.Square(), refused));
}
