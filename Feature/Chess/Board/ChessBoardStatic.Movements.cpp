// Moves, refusals and promotions, played. While one runs, the host's updates wait.
#include "Board/ChessBoardStatic.h"

#include "Activity/ChessLog.h"
#include "Animation/PieceAnimations.h"
#include "Board/ChessBoardSorting.h"
#include "Items/ChessBoardItemFactory.h"
#include "Items/ChessPiece.h"

int ChessBoardStatic::BeginRun() {
    _animating = true;
    return ++_run;
}

// Whether it is still the newest. If so, the host's updates may go on.
bool ChessBoardStatic::EndRun(int run) {
    if (run != _run) return false;
    _animating = false;
    return true;
}

// The host plays something else than what the learner holds: that is back on its square at once.
void ChessBoardStatic::LetGo() {
    _selectedPiece->GetTransform().SetRotation(NoRotation);
    _selectedPiece->PlaceAt(_selectedPiece->Square());
    _selectedPiece->SetSortingOrder(ChessBoardSorting::RestingPieceSortingOrder);
    DropSelection();
}

// All of them glide together.
Task<> ChessBoardStatic::RunSyncMoves(int run, std::vector<PieceSyncMove> moves) {
    std::vector<BoardAnimationHandle> glides;
    for (const auto& move : moves) {
        move.Piece->ClearSelectionPop();
        glides.push_back(move.Piece->AnimateTapMove(move.From, move.To));
    }
    for (const auto& glide : glides) co_await glide;
    if (!EndRun(run)) co_return;
    for (const auto& move : moves) move.Piece->SetSortingOrder(ChessBoardSorting::RestingPieceSortingOrder);
    ApplyPendingHostUpdates();
}

void ChessBoardStatic::PerformMove(ChessPiece& piece, const ChessMove& move, bool wasDragged) {
    if (_selectedPiece && _selectedPiece != &piece) LetGo();
    _indicators->Clear();
    piece.ClearSelectionPop();
    const BoardMove own{piece.Square(), ToDisplay(move.To)};
    ChessPiece* rook = TryGetCastlingRook(move);

    const BoardSquare captureSquare = move.CapturePosition ? ToDisplay(*move.CapturePosition) : own.To;
    if (ChessPiece* captured = PieceAt(captureSquare); captured && captured != &piece && captured != rook) RemovePiece(*captured);

    const auto put = [this](ChessPiece& moved, const BoardMove& squares) {
        LeaveSquare(squares.From, moved);
        SetPieceAt(squares.To, &moved);
        moved.SetSquare(squares.To);
    };
    put(piece, own);
    _currentFen.reset();
    if (!rook) return ExecuteMove(BeginRun(), piece, own.From, own.To, wasDragged).Forget();

    const BoardMove rookMove{rook->Square(), ToDisplay(*move.MoveType.NewRookPosition)};
    put(*rook, rookMove);
    ExecuteCastle(BeginRun(), piece, *rook, own, rookMove, wasDragged).Forget();
}

ChessPiece* ChessBoardStatic::TryGetCastlingRook(const ChessMove& move) const {
    const auto &from = move.MoveType.RookPosition, &to = move.MoveType.NewRookPosition;
    if (!_castling || !ChessWire::IsCastle(move.MoveType) || !from || !to || !ToDisplay(*to).IsOnBoard()) return nullptr;
    ChessPiece* rook = PieceAt(ToDisplay(*from));
    if (!rook) ChessLog.Warning("Castle with no rook on origin (" + move.MoveName + ")");
    return rook;
}

Task<> ChessBoardStatic::ExecuteMove(int run, ChessPiece& piece, BoardSquare from, BoardSquare to, bool wasDragged) {
    co_await (wasDragged ? piece.AnimateDragMove(to) : piece.AnimateTapMove(from, to));
    if (!EndRun(run)) co_return;
    if (piece.IsSpawned()) piece.SetSortingOrder(ChessBoardSorting::RestingPieceSortingOrder);  // else it was promoted meanwhile
    DropSelection();
    ApplyPendingHostUpdates();
}

Task<> ChessBoardStatic::ExecuteCastle(int run, ChessPiece& king, ChessPiece& rook, BoardMove kingMove, BoardMove rookMove,
                                       bool wasDragged) {
    co_await _castling->Play({{king, kingMove.To, kingMove.From}, {rook, rookMove.To, rookMove.From}}, wasDragged);
    if (!EndRun(run)) co_return;
    king.SetSortingOrder(ChessBoardSorting::RestingPieceSortingOrder);
    DropSelection();
    ApplyPendingHostUpdates();
}

void ChessBoardStatic::ShakeBack(ChessPiece& piece, BoardSquare refused) {
    _indicators->Clear();
    piece.ClearSelectionPop();
    RunShakeBack(BeginRun(), piece, refused).Forget();
}

Task<> ChessBoardStatic::RunShakeBack(int run, ChessPiece& piece, BoardSquare refused) {
    co_await piece.AnimateShakeBack(_origin, refused);
    if (run != _run) co_return;
    if (_selectedPiece) SelectionCleared.Raise(_coordinates.DisplayToKmp(_origin));
    DropSelection();
    if (EndRun(run)) ApplyPendingHostUpdates();
}

// The pawn goes to the last rank while the learner still chooses what becomes of it.
void ChessBoardStatic::VisualizePromotionMove(ChessPiece& pawn, BoardMove hostMove) {
    const auto coordinate = [](BoardSquare square) {
        return ChessCoordinate{.Row = square.Row, .Col = square.Col, .PositionName = ChessBoardGrid::KmpToSquareName(square)};
    };
    ChessMove move{.From = coordinate(hostMove.From), .To = coordinate(hostMove.To)};
    move.Color = pawn.Color() == ChessPieceColor::Black ? ChessWire::Black : ChessWire::White;
    move.PieceType = ChessWire::Pawn;
    move.MoveType.Type = ChessWire::PromotionMoveType;
    move.MoveName = move.From.PositionName + move.To.PositionName;

    const bool wasDragged = _state == InteractionState::Dragging && &pawn == _selectedPiece;
    _origin = pawn.Square();
    _visualizedPromotion = hostMove;
    PerformMove(pawn, move, wasDragged);
}

void ChessBoardStatic::PromoteVisualizedPawn(const std::string& pieceType) {
    if (!_visualizedPromotion) return;
    const auto type = ChessWire::TryParseType(pieceType);
    if (!type) return ChessLog.Warning("Promotion chose an unknown piece type (" + pieceType + ")");

    const BoardSquare target = _coordinates.KmpToDisplay(_visualizedPromotion->To);
    ChessPiece* pawn = PieceAt(target);
    if (pawn) pawn->TerminateAll(AnimationTerminationMode::Complete);
    if (!pawn || pawn->Type() != ChessPieceType::Pawn) return;
    if (pawn == _selectedPiece) DropSelection();
    const ChessPieceColor color = pawn->Color();
    RemovePiece(*pawn);
    ChessPiece* successor = CreatePiece({color, *type}, target);
    if (!successor) return;
    _currentFen.reset();
    RunPromotion(++_promotionRun, *successor).Forget();
}

Task<> ChessBoardStatic::RunPromotion(int run, ChessPiece& piece) {
    _promotionAnimating = true;
    co_await piece.AnimatePromotion(piece.Square());
    if (run != _promotionRun) co_return;
    _promotionAnimating = false;
    if (piece.IsSpawned()) piece.SetSortingOrder(ChessBoardSorting::RestingPieceSortingOrder);
}
