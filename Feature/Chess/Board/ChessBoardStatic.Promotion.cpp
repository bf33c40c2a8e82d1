// A pawn on the last rank. It goes there at once, while the learner still chooses what becomes of it.
#include "Board/ChessBoardStatic.h"

#include "Activity/ChessLog.h"
#include "Board/ChessBoardSorting.h"
#include "Board/ChessPromotionPicker.h"
#include "Items/ChessPiece.h"
#include "Loop/Clocks.h"

namespace {

const std::vector<std::string> PromotionOptions = {"QUEEN", "ROOK", "BISHOP", "KNIGHT"};

}  // namespace

// While the learner chooses, the host's word sets the deadline: none as long as it says promoting,
// a short one once it stops, which a renewed yes takes back. After the choice the deadline stays
// as OnPromotionPieceChosen set it.
void ChessBoardStatic::UpdatePromotion(bool isPromoting) {
    auto& promotion = _state.Promoting;
    if (!promotion && isPromoting) return OpenPromotionPicker();
    if (promotion && !promotion->IsChosen)
        promotion->EndTime = isPromoting ? ChessBoardState::Never : _clocks->Game() + ChessBoardState::DoubtSeconds;
}

void ChessBoardStatic::OpenPromotionPicker() {
    if (!_state.Attempt) return ChessLog.Log("Promotion opened with no move attempt to promote");
    const auto picker = _promotionPicker.Lock();
    if (!picker) return ChessLog.Error("No promotion picker wired");

    // A copy, since PerformMove puts the piece down and with that clears both the attempt and the
    // selection. Until then the attempt must stay, because PerformMove reads from it whether the
    // pawn was dropped.
    const BoardMove move = _state.Attempt->Move;
    ChessPiece& pawn = *_state.Selected->Piece;
    if (!picker->Show(PromotionOptions, _state.PromotionTitle, _coordinates.KmpToWorld(move.To), pawn.Color())) return;
    _state.Promoting = {move};
    PerformMove(pawn, {.From = {.Row = move.From.Row, .Col = move.From.Col}, .To = {.Row = move.To.Row, .Col = move.To.Col}});
}

void ChessBoardStatic::OnPromotionPieceChosen(const std::string& pieceType) {
    if (!_state.Promoting) return ChessLog.Warning("Promotion chosen with no square to promote on (" + pieceType + ")");
    _state.Promoting->IsChosen = true;
    // The host has this long to play the choice; after that Update ends the promotion. An unknown
    // type is still passed on to the host, while the pawn stays a pawn.
    _state.Promoting->EndTime = _clocks->Game() + ChessBoardState::SilenceSeconds;
    if (const auto type = ChessWire::TryParseType(pieceType))
        ReplacePawn(*type);
    else
        ChessLog.Warning("Promotion chose an unknown piece type (" + pieceType + ")");
    PromotionChosen.Raise(pieceType, _state.Promoting->Move.To);
}

void ChessBoardStatic::ReplacePawn(ChessPieceType type) {
    const BoardSquare square = _coordinates.KmpToDisplay(_state.Promoting->Move.To);
    ChessPiece* pawn = _pieces.At(square);
    if (!pawn) return;
    // Read before the pawn is removed, as its successor needs the color.
    const ChessPieceColor color = pawn->Color();
    _pieces.Remove(*pawn);
    ChessPiece* successor = _pieces.Add(color, type, square);
    if (!successor) return;
    _promotionJump = successor->AnimatePromotion(square);
    // The successor may be gone before its jump ends, so the callback holds a Ref and checks it.
    _promotionJump.OnComplete(*this, [piece = Ref(*successor)] {
        if (piece && piece->IsSpawned()) piece->SetSortingOrder(ChessBoardSorting::RestingPieceSortingOrder);
    });
}

void ChessBoardStatic::EndPromotion() {
    // Without a promotion this does nothing, so ResetBoard can call it at any time. The piece on
    // the last rank is left where it is.
    if (!std::exchange(_state.Promoting, std::nullopt)) return;
    if (const auto picker = _promotionPicker.Lock()) picker->Hide();
}
