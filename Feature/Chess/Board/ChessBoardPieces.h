// Which pieces stand where: built from a position's text, then kept in step with the host's pieces by their ids. Moving them
// there is up to their animations. Squares are those of the display.
#pragma once
#include "Activity/ChessMessages.h"
#include "Activity/ChessWire.h"
#include "Board/ChessBoardGrid.h"
#include "Tasks/Living.h"

#include <array>
#include <unordered_map>

class ChessBoardItemFactory;
class ChessPiece;

class ChessBoardPieces {
public:
    // One piece as the host tells it. Without an id it is known by its square only.
    struct Place {
        std::string Id;
        ChessPieceColor Color;
        ChessPieceType Type;
        BoardSquare Square;
        bool Fits(const ChessPiece& piece) const;
    };
    // What leads from the pieces on the board to those of the host.
    struct Changes {
        struct Glide {
            ChessPiece* Piece;
            BoardMove Squares;
        };
        std::vector<Glide> Glides;
        std::vector<Place> Arrivals;
        std::vector<ChessPiece*> Departures;
        std::unordered_map<std::string, ChessPiece*> Ids;  // of those that stay
        bool IsEmpty() const { return Glides.empty() && Arrivals.empty() && Departures.empty(); }
    };

    explicit ChessBoardPieces(const ChessBoardGrid& coordinates) : _coordinates(coordinates) {}
    void Initialize(ChessBoardItemFactory& factory);

    const std::vector<ChessPiece*>& All() const { return _all; }  // in the order in which they came
    ChessPiece* At(BoardSquare square) const { return square.IsOnBoard() ? _grid[ChessBoardGrid::IndexOf(square)] : nullptr; }

    void Build(const std::string& fen);
    void Clear();
    ChessPiece* Add(ChessPieceColor color, ChessPieceType type, BoardSquare square);
    void Remove(ChessPiece& piece);
    void Move(ChessPiece& piece, BoardSquare to);

    Changes Compare(const ChessGameStateMessage& message) const;
    void Apply(const Changes& changes);

private:
    std::vector<Place> PlacesIn(const ChessGameStateMessage& message) const;
    std::vector<Place> PlacesIn(std::string_view fen) const;
    void Leave(const ChessPiece& piece);

    const ChessBoardGrid& _coordinates;
    // The pieces belong to the factory's pools, which live as long as the board.
    Ref<ChessBoardItemFactory> _factory;
    std::array<ChessPiece*, ChessBoardGrid::SquareCount> _grid{};
    std::vector<ChessPiece*> _all;
    std::unordered_map<std::string, ChessPiece*> _byId;
};
