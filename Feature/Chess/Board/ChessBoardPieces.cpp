#include "Board/ChessBoardPieces.h"

#include "Items/ChessBoardItemFactory.h"
#include "Items/ChessPiece.h"

#include <algorithm>
#include <set>

namespace {

// White's letters are capitals.
std::optional<ChessBoardPieces::Place> TryPieceForFenChar(char letter) {
    const bool isWhite = letter >= 'A' && letter <= 'Z';
    const auto type = std::string_view("prnbqk").find(isWhite ? static_cast<char>(letter - 'A' + 'a') : letter);
    if (type == std::string_view::npos) return {};
    return ChessBoardPieces::Place{.Color = isWhite ? ChessPieceColor::White : ChessPieceColor::Black,
                                   .Type = static_cast<ChessPieceType>(type)};
}

}  // namespace

bool ChessBoardPieces::Place::Fits(const ChessPiece& piece) const { return piece.Color() == Color && piece.Type() == Type; }

void ChessBoardPieces::Initialize(ChessBoardItemFactory& factory) { _factory = factory; }

void ChessBoardPieces::Build(const std::string& fen) {
    Clear();
    for (const auto& place : PlacesIn(fen)) Add(place.Color, place.Type, place.Square);
}

void ChessBoardPieces::Clear() {
    _byId.clear();
    _grid.fill(nullptr);
    for (ChessPiece* piece : std::exchange(_all, {})) _factory->Pieces().Despawn(*piece);
}

ChessPiece* ChessBoardPieces::Add(ChessPieceColor color, ChessPieceType type, BoardSquare square) {
    const auto factory = _factory.Lock();
    ChessPiece* piece = factory ? factory->Pieces().SpawnPiece(color, type, square) : nullptr;
    if (!piece) return nullptr;
    _all.push_back(piece);
    _grid[ChessBoardGrid::IndexOf(square)] = piece;
    return piece;
}

void ChessBoardPieces::Remove(ChessPiece& piece) {
    std::erase_if(_byId, [&](const auto& entry) { return entry.second == &piece; });
    std::erase(_all, &piece);
    Leave(piece);
    _factory->Pieces().Despawn(piece);
}

void ChessBoardPieces::Move(ChessPiece& piece, BoardSquare to) {
    Leave(piece);
    _grid[ChessBoardGrid::IndexOf(to)] = &piece;
    piece.SetSquare(to);
}

// Another piece may stand there already.
void ChessBoardPieces::Leave(const ChessPiece& piece) {
    auto& square = _grid[ChessBoardGrid::IndexOf(piece.Square())];
    if (square == &piece) square = nullptr;
}

// One bad entry makes the host's list useless; the position's text is followed instead.
std::vector<ChessBoardPieces::Place> ChessBoardPieces::PlacesIn(const ChessGameStateMessage& message) const {
    std::vector<Place> places;
    for (const auto& [id, listed] : message.ChessBoardState.PieceIdToPosition) {
        auto place = listed.Piece.FenSymbol.empty() ? std::nullopt : TryPieceForFenChar(listed.Piece.FenSymbol.front());
        const BoardSquare square = _coordinates.KmpToDisplay({listed.Position.Row, listed.Position.Col});
        if (!place || id.empty() || !square.IsOnBoard()) return PlacesIn(message.Fen.FenString);
        place->Id = id;
        place->Square = square;
        places.push_back(std::move(*place));
    }
    return places.empty() ? PlacesIn(message.Fen.FenString) : places;
}

std::vector<ChessBoardPieces::Place> ChessBoardPieces::PlacesIn(std::string_view fen) const {
    std::vector<Place> places;
    BoardSquare host{7, 0};
    for (const char letter : fen.substr(0, fen.find(' '))) {
        if (letter == '/') {
            host = {host.Row - 1, 0};
        } else if (letter >= '0' && letter <= '9') {
            host.Col += letter - '0';
        } else {
            auto place = host.IsOnBoard() ? TryPieceForFenChar(letter) : std::nullopt;
            if (place) place->Square = _coordinates.KmpToDisplay(host);
            if (place) places.push_back(*place);
            ++host.Col;
        }
    }
    return places;
}

// A piece stays itself as long as the host keeps its id and it keeps its color and type. A message that tells no position at all
// changes nothing.
ChessBoardPieces::Changes ChessBoardPieces::Compare(const ChessGameStateMessage& message) const {
    const auto places = PlacesIn(message);
    if (places.empty() && message.Fen.FenString.empty()) return {.Ids = _byId};

    std::set<ChessPiece*> known, staying;
    for (const auto& [id, piece] : _byId) known.insert(piece);
    Changes changes;
    for (const Place& place : places) {
        const auto named = _byId.find(place.Id);
        ChessPiece* piece = named == _byId.end() ? nullptr : named->second;
        if (!piece || !place.Fits(*piece)) {
            // One without an id, as after a rebuild, takes that of its square.
            piece = At(place.Square);
            if (!piece || !place.Fits(*piece) || (known.contains(piece) && !place.Id.empty())) piece = nullptr;
        }
        if (!piece || !staying.insert(piece).second) {
            changes.Arrivals.push_back(place);
            continue;
        }
        if (!place.Id.empty()) changes.Ids[place.Id] = piece;
        if (piece->Square() != place.Square) changes.Glides.push_back({piece, {piece->Square(), place.Square}});
    }
    std::ranges::copy_if(_all, std::back_inserter(changes.Departures),
                         [&](ChessPiece* piece) { return !staying.contains(piece); });
    return changes;
}

void ChessBoardPieces::Apply(const Changes& changes) {
    for (ChessPiece* piece : changes.Departures) Remove(*piece);
    for (const auto& glide : changes.Glides) Move(*glide.Piece, glide.Squares.To);
    _byId = changes.Ids;
    for (const Place& place : changes.Arrivals)
        if (ChessPiece* piece = Add(place.Color, place.Type, place.Square); piece && !place.Id.empty()) _byId[place.Id] = piece;
}
