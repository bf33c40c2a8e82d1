// Which pieces stand where: built from a position's text, then kept in step with the host's pieces by their ids.
#include "Board/ChessBoardStatic.h"

#include "Items/ChessBoardItemFactory.h"
#include "Items/ChessPiece.h"

#include <algorithm>

// The text begins with the far rank, so reading starts at row 7 and each slash goes one row down.
// The squares are the host's until CreatePiece gets them, turned to the display.
void ChessBoardStatic::SetBoard(const std::string& fen) {
    ClearPieces();
    _currentFen = fen;
    BoardSquare host{7, 0};
    // Only the part before the first space places pieces. Without a space, find gives npos and the
    // whole text is read.
    for (const char letter : std::string_view(fen).substr(0, fen.find(' '))) {
        if (letter == '/') {
            host = {host.Row - 1, 0};
        } else if (letter >= '0' && letter <= '9') {
            // A digit skips that many empty squares: in "3p4" the pawn lands on column 3, and the
            // row ends at column 8.
            host.Col += letter - '0';
        } else {
            const auto kind = TryPieceForFenChar({letter});
            // An unknown letter still uses up its column, so the rest of the row stays in place.
            // Whatever runs past the edge is left out.
            if (kind && host.IsOnBoard()) CreatePiece(*kind, _coordinates.KmpToDisplay(host));
            ++host.Col;
        }
    }
}

void ChessBoardStatic::ClearPieces() {
    _indicators->Clear();
    _piecesById.clear();
    _grid.fill(nullptr);
    DropSelection();
    ++_run;  // what still moves has nothing more to say
    _animating = false;
    ForgetAttempt();
    _lastAttempt.reset();
    // The list is emptied before the first piece is despawned, and by now the grid, the ids and
    // the selection have let go of the pieces too.
    for (ChessPiece* piece : std::exchange(_active, {})) _itemFactory->Pieces().Despawn(*piece);
}

void ChessBoardStatic::DropSelection() {
    _selectedPiece = nullptr;
    _state = InteractionState::Idle;
    _isHeld = false;
}

std::optional<ChessBoardStatic::PieceKind> ChessBoardStatic::TryPieceForFenChar(const std::string& fenSymbol) {
    if (fenSymbol.empty()) return {};
    const char letter = fenSymbol.front();
    const bool isWhite = letter >= 'A' && letter <= 'Z';
    // The place of the letter in this string becomes the enum's value, so its order must stay that
    // of ChessPieceType. 'N' is white, turns into 'n' and gives 2.
    const auto type = std::string_view("prnbqk").find(isWhite ? static_cast<char>(letter - 'A' + 'a') : letter);
    if (type == std::string_view::npos) return {};
    return PieceKind{isWhite ? ChessPieceColor::White : ChessPieceColor::Black, static_cast<ChessPieceType>(type)};
}

// Puts the piece in the active list and on the grid, but gives it no id; that is left to the
// caller. Null means that nothing was spawned and nothing was changed.
ChessPiece* ChessBoardStatic::CreatePiece(PieceKind kind, BoardSquare square) {
    const auto factory = _itemFactory.Lock();
    ChessPiece* piece = factory ? factory->Pieces().SpawnPiece(kind.Color, kind.Type, square) : nullptr;
    if (!piece) return nullptr;
    _active.push_back(piece);
    SetPieceAt(square, piece);
    return piece;
}

// Ids, list and grid forget the piece before it is despawned, so none of them keeps a pointer to
// it.
void ChessBoardStatic::RemovePiece(ChessPiece& piece) {
    std::erase_if(_piecesById, [&](const auto& entry) { return entry.second == &piece; });
    std::erase(_active, &piece);
    LeaveSquare(piece.Square(), piece);
    _itemFactory->Pieces().Despawn(piece);
}

void ChessBoardStatic::LeaveSquare(BoardSquare square, const ChessPiece& piece) {
    // Another piece may have taken the square already, and that one must stay on the grid.
    if (PieceAt(square) == &piece) SetPieceAt(square, nullptr);
}

// One bad entry makes the whole list useless; the position's text is followed instead.
bool ChessBoardStatic::CanSyncPieces(const ChessBoardStateData& state) {
    const auto& pieces = state.PieceIdToPosition;
    return !pieces.empty() && std::ranges::all_of(pieces, [](const auto& entry) {
        const auto& [id, place] = entry;
        return !id.empty() && TryPieceForFenChar(place.Piece.FenSymbol) &&
               BoardSquare{place.Position.Row, place.Position.Col}.IsOnBoard();
    });
}

void ChessBoardStatic::SyncPieces(const ChessGameStateMessage& message) {
    const std::string& fen = message.Fen.FenString;
    if (_state != InteractionState::Dragging && CanSyncPieces(message.ChessBoardState)) {
        PlanSync(message.ChessBoardState);
        // The text is kept even though the ids were followed, so that the same position arriving
        // during a drag isn't mistaken for another one and rebuilt.
        _currentFen = fen;
        return ApplySync();
    }
    // While a piece is dragged nothing moves under the learner's hand, unless the whole position is another one.
    if (!fen.empty() && fen != _currentFen) SetBoard(fen);
}

// A piece stays itself as long as the host keeps its id and it keeps its color and type.
void ChessBoardStatic::PlanSync(const ChessBoardStateData& state) {
    _syncMapped.clear();
    // Pieces that have an id at the start can't be adopted under another one below, even if they
    // lose theirs on the way. If the id of a pawn comes back as a queen, the pawn goes and a queen
    // is spawned.
    for (const auto& [id, piece] : _piecesById) _syncMapped.insert(piece);
    _syncClaimed.clear();
    _syncMoves.clear();
    _syncSpawns.clear();
    _syncDespawns.clear();

    for (const auto& [id, place] : state.PieceIdToPosition) {
        // Read without a check, because CanSyncPieces has found every symbol readable before a
        // plan is made.
        const PieceKind kind = *TryPieceForFenChar(place.Piece.FenSymbol);
        const BoardSquare target = ToDisplay(place.Position);
        const auto isOfKind = [&](const ChessPiece& piece) { return piece.Color() == kind.Color && piece.Type() == kind.Type; };

        const auto known = _piecesById.find(id);
        if (known != _piecesById.end() && known->second->IsSpawned() && isOfKind(*known->second)) {
            ChessPiece* piece = known->second;
            _syncClaimed.insert(piece);
            if (piece->Square() != target) _syncMoves.push_back({piece, piece->Square(), target});
            continue;
        }
        if (known != _piecesById.end()) _piecesById.erase(known);
        // A piece without an id, as after a rebuild, takes the one of its square.
        ChessPiece* standing = PieceAt(target);
        // The claim comes last, so it is made only if all else fits, and it fails if an earlier
        // entry has the piece already; the later one then spawns its own.
        if (standing && !_syncMapped.contains(standing) && isOfKind(*standing) && _syncClaimed.insert(standing).second)
            _piecesById[id] = standing;
        else
            _syncSpawns.push_back({id, kind.Color, kind.Type, target});
    }
    std::ranges::copy_if(_active, std::back_inserter(_syncDespawns),
                         [this](ChessPiece* piece) { return !_syncClaimed.contains(piece); });
}

void ChessBoardStatic::ApplySync() {
    // If nothing differs, the learner's selection and its indicators stay as they are.
    if (_syncMoves.empty() && _syncSpawns.empty() && _syncDespawns.empty()) return;
    _indicators->Clear();
    if (_selectedPiece) _selectedPiece->ClearSelectionPop();
    DropSelection();

    // Squares are emptied before any is filled: first by the pieces that go, then by all that
    // move. Two pieces that trade places thus don't clear each other from the grid.
    for (ChessPiece* piece : _syncDespawns) RemovePiece(*piece);
    for (const auto& move : _syncMoves) LeaveSquare(move.From, *move.Piece);
    for (const auto& move : _syncMoves) {
        SetPieceAt(move.To, move.Piece);
        move.Piece->SetSquare(move.To);
    }
    // A piece that couldn't be spawned gets no id, so the next sync plans it again.
    for (const auto& spawn : _syncSpawns)
        if (ChessPiece* piece = CreatePiece({spawn.Color, spawn.Type}, spawn.Square)) _piecesById[spawn.Id] = piece;
    if (!_syncMoves.empty()) RunSyncMoves(BeginRun(), _syncMoves).Forget();
}
