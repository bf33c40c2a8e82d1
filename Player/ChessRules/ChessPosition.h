// The rules of chess: one position, the moves it allows and what they lead to.
#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class ChessPosition {
public:
    enum class Kind : std::uint8_t { None, Pawn, Knight, Bishop, Rook, Queen, King };

    struct Piece {
        Kind Type = Kind::None;
        bool White = false;
        explicit operator bool() const { return Type != Kind::None; }
        bool operator==(const Piece&) const = default;
    };

    // Squares count from a1 = 0 along the ranks to h8 = 63.
    struct Move {
        std::uint8_t From = 0;
        std::uint8_t To = 0;
        Kind Promotion = Kind::None;
        bool operator==(const Move&) const = default;
    };

    static ChessPosition Start();
    static std::optional<ChessPosition> FromFen(std::string_view fen);
    std::string Fen() const;

    static int Square(int row, int column) { return row * 8 + column; }
    static int Row(int square) { return square / 8; }
    static int Column(int square) { return square % 8; }

    Piece At(int square) const { return _board[square]; }
    bool IsWhiteToMove() const { return _white; }

    std::vector<Move> LegalMoves() const;
    // What the piece could do if its king's safety didn't matter; a refused move can be explained with these.
    std::vector<Move> PossibleMoves() const;
    ChessPosition After(Move move) const;

    bool IsCapture(Move move) const { return _board[move.To] || IsEnPassant(move); }
    bool IsEnPassant(Move move) const { return _board[move.From].Type == Kind::Pawn && move.To == _enPassant; }
    bool IsCastle(Move move) const { return _board[move.From].Type == Kind::King && std::abs(move.From - move.To) == 2; }

    bool IsCheck() const { return IsAttacked(KingOf(_white), !_white); }
    bool IsCheckmate() const { return IsCheck() && LegalMoves().empty(); }
    // A position alone can't tell Repetition; the positions before it can.
    enum class Ending { None, Checkmate, Stalemate, FiftyMoves, TooFewPieces, Repetition };
    Ending GetEnding(const std::vector<ChessPosition>& earlier = {}) const;
    // How many of them are this one, but for the counters of moves.
    int TimesIn(const std::vector<ChessPosition>& earlier) const;
    int KingOf(bool white) const;

private:
    static constexpr int NoSquare = -1;
    enum Right : std::uint8_t { WhiteShort = 1, WhiteLong = 2, BlackShort = 4, BlackLong = 8 };

    bool IsAttacked(int square, bool byWhite) const;
    void AddPawnMoves(int from, std::vector<Move>& moves) const;
    void AddCastles(int from, std::vector<Move>& moves) const;

    std::array<Piece, 64> _board{};
    bool _white = true;
    std::uint8_t _castles = 0;
    int _enPassant = NoSquare;
    int _quietMoves = 0;  // half moves since the last capture or pawn move
    int _number = 1;
};
