// What the learner does: selecting, dragging, asking for moves, and choosing what a pawn becomes.
#include "Board/ChessBoardStatic.h"

#include "Activity/ChessLog.h"
#include "Board/ChessBoardSorting.h"
#include "Board/ChessPromotionPicker.h"
#include "Items/ChessPiece.h"
#include "Maths/Numbers.h"
#include "Maths/Smoothing.h"
#include "Runtime/Engine.h"

#include <algorithm>
#include <cmath>

namespace {

const std::vector<std::string> PromotionOptions = {"QUEEN", "ROOK", "BISHOP", "KNIGHT"};

}  // namespace

bool ChessBoardStatic::RefusesInput() const {
    return _animating || _promotionAnimating || _moveAttemptPending || _checkmated || _promotionPending || !IsLearnersMove();
}

void ChessBoardStatic::OnPressed(const Vector3& world) {
    _pendingDeselect = false;
    if (_browsingHistory) return BoardTapped.Raise();
    if (RefusesInput()) return;
    _pointerDownWorld = world;
    const auto square = ChessBoardGrid::WorldToSquare(world);
    if (_state == InteractionState::Selected) return TapWithSelection(square);
    if (_state != InteractionState::Idle || !square) return;
    ChessPiece* piece = PieceAt(*square);
    if (!piece)
        BoardTapped.Raise();
    else if (piece->Color() == _userColor)
        SelectPiece(*piece);
}

void ChessBoardStatic::TapWithSelection(std::optional<BoardSquare> square) {
    if (!square) return DeselectPiece();
    ChessPiece* piece = PieceAt(*square);
    if (piece == _selectedPiece) {
        _pendingDeselect = true;  // unless a drag begins first
    } else if (piece && piece->Color() == _selectedPiece->Color()) {
        DeselectPiece();
        SelectPiece(*piece);
    } else {
        TryMovePiece(*square);
    }
}

void ChessBoardStatic::SelectPiece(ChessPiece& piece) {
    _selectedPiece = &piece;
    _state = InteractionState::Selected;
    _origin = piece.Square();
    piece.AnimateSelect();
    ShowIndicators();
    PieceSelected.Raise(_coordinates.DisplayToKmp(_origin));
}

void ChessBoardStatic::DeselectPiece() {
    _indicators->Clear();
    if (ChessPiece* piece = _selectedPiece) {
        piece->AnimateDeselect();
        SelectionCleared.Raise(_coordinates.DisplayToKmp(piece->Square()));
    }
    DropSelection();
}

void ChessBoardStatic::OnDragBegan(const Vector3&) {
    if (RefusesInput() || _browsingHistory || !_selectedPiece || _state == InteractionState::Dragging) return;
    _pendingDeselect = false;
    _state = InteractionState::Dragging;
    _isHeld = true;
    _hovered = NoSquare;
    const float pinHeight = _selectedPiece->VisualHeight() * _dragPinHeight;
    _dragSmoothedPos = _selectedPiece->GetTransform().Position() + Vector3(0, pinHeight, 0);
    _dragGrabOffset = {Vector2(_dragSmoothedPos - _pointerDownWorld), 0};
    _dragVelocity = Vector3(0);
    _dragCurrentTilt = 0;
    _selectedPiece->SetSortingOrder(ChessBoardSorting::DraggedPieceSortingOrder);
}

// The piece hangs from the pointer like a pendulum, and swings back as it is pulled along.
void ChessBoardStatic::OnDragged(const Vector3& world) {
    if (!_isHeld || !_selectedPiece) return;
    const float seconds = GetEngine().Get<Clocks>().Delta();
    const Vector3 target = Vector3(Vector2(world), 0) + _dragGrabOffset;
    _dragSmoothedPos = SmoothDamp(_dragSmoothedPos, target, _dragVelocity, _dragSmoothTime, seconds);

    const float tilt = std::clamp(-_dragVelocity.x * _dragMaxTilt, -_dragMaxTilt, _dragMaxTilt);
    _dragCurrentTilt = Mix(_dragCurrentTilt, tilt, Clamp01(1 - std::exp(-seconds / _dragTiltSmoothTime)));

    const float length = _selectedPiece->VisualHeight() * _dragPinHeight;
    const float angle = glm::radians(_dragCurrentTilt);
    _selectedPiece->SetGroundPosition(_dragSmoothedPos + Vector3(std::sin(angle), -std::cos(angle), 0) * length);
    _selectedPiece->GetTransform().SetRotation(Euler({0, 0, _dragCurrentTilt}));
    ReportHover(world);
}

void ChessBoardStatic::ReportHover(const Vector3& world) {
    const BoardSquare square = ChessBoardGrid::WorldToSquare(world).value_or(NoSquare);
    if (std::exchange(_hovered, square) == square || square == NoSquare) return;
    if (GetMoveLegality(_origin, square) == ChessMoveLegality::Legal) LegalMoveHovered.Raise(_coordinates.DisplayToKmp(square));
}

void ChessBoardStatic::OnReleased(const Vector3& world) {
    if (_state == InteractionState::Dragging) {
        if (std::exchange(_isHeld, false)) EndDrag(world);
    } else if (std::exchange(_pendingDeselect, false)) {
        DeselectPiece();
    }
}

void ChessBoardStatic::EndDrag(const Vector3& world) {
    if (!_selectedPiece) return DropSelection();
    _selectedPiece->GetTransform().SetRotation(NoRotation);
    _selectedPiece->SetSortingOrder(ChessBoardSorting::RestingPieceSortingOrder);
    const auto square = ChessBoardGrid::WorldToSquare(world);
    if (!square) return ShakeBack(*_selectedPiece, NoSquare);
    if (*square != _origin) return TryMovePiece(*square);  // it stays where it was dropped until the host has answered
    _selectedPiece->SetGroundPosition(ChessBoardGrid::SquareToWorld(*square));
    DeselectPiece();
}

void ChessBoardStatic::TryMovePiece(BoardSquare to) {
    if (!MoveAttempted.HasListeners()) return;
    _moveAttemptPending = true;
    _lastAttempt = BoardMove{_coordinates.DisplayToKmp(_origin), _coordinates.DisplayToKmp(to)};
    MoveAttempted.Raise(BoardMove(*_lastAttempt));
}

void ChessBoardStatic::IngestIllegalMove(const ChessIllegalMoveMessage& message) {
    if (!_moveAttemptPending) return ChessLog.Log("Illegal move with no attempt outstanding (" + message.Type + ")");
    if (_animating)
        _attemptRefusalArmed = true;
    else
        RefuseAttempt();
}

// Armed by an answer without a move. Another message of the same frame may still play the move or ask for a promotion.
void ChessBoardStatic::ResolveArmedRefusal() {
    if (!_attemptRefusalArmed || _animating) return;
    _attemptRefusalArmed = false;
    if (_moveAttemptPending && !_promotionPending) RefuseAttempt();
}

void ChessBoardStatic::RefuseAttempt() {
    ForgetAttempt();
    if (!_selectedPiece) return;
    const bool wasTapped = _lastAttempt && _state != InteractionState::Dragging;
    ShakeBack(*_selectedPiece, wasTapped ? _coordinates.KmpToDisplay(_lastAttempt->To) : NoSquare);
}

void ChessBoardStatic::UpdatePromotion(bool isPromoting) {
    const bool wasPromoting = std::exchange(_isPromoting, isPromoting);
    if (isPromoting && !wasPromoting) OpenPromotionPicker();
    if (!isPromoting && _promotionPending) ClosePromotionPicker();
}

void ChessBoardStatic::ClosePromotionPicker() {
    _promotionPending = false;
    _promotionSquare.reset();
    if (const auto picker = _promotionPicker.Lock()) picker->Hide();
}

void ChessBoardStatic::OpenPromotionPicker() {
    ForgetAttempt();
    if (!_lastAttempt) return ChessLog.Warning("Promotion opened with no move attempt to promote");
    const auto picker = _promotionPicker.Lock();
    if (!picker) return ChessLog.Error("No promotion picker wired");

    const BoardMove attempt = *_lastAttempt;
    ChessPiece* pawn = PieceAt(_coordinates.KmpToDisplay(attempt.From));
    const ChessPieceColor bottom = _coordinates.WhiteAtBottom ? ChessPieceColor::White : ChessPieceColor::Black;
    _promotionPending =
        picker->Show(PromotionOptions, _promotionTitle, _coordinates.KmpToWorld(attempt.To), pawn ? pawn->Color() : bottom);
    _promotionSquare = _promotionPending ? std::optional(attempt.To) : std::nullopt;
    if (pawn) VisualizePromotionMove(*pawn, attempt);
}

void ChessBoardStatic::OnPromotionPieceChosen(const std::string& pieceType) {
    const auto square = std::exchange(_promotionSquare, std::nullopt);
    _promotionPending = false;
    PromoteVisualizedPawn(pieceType);
    if (!square) return ChessLog.Warning("Promotion chosen with no square to promote on (" + pieceType + ")");
    PromotionChosen.Raise(pieceType, *square);
}
