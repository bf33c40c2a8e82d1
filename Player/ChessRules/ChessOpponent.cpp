#include "ChessRules/ChessOpponent.h"

#include <algorithm>

namespace {

using Kind = ChessPosition::Kind;
using Move = ChessPosition::Move;

constexpr int Mate = 100'000;
constexpr int Depth = 3;
constexpr int Budget = 20'000;  // positions looked at; keeps an answer well below the time that a learner notices

constexpr int Worth(Kind kind) {
    constexpr int worth[] = {0, 100, 320, 330, 500, 900, 0};
    return worth[static_cast<int>(kind)];
}

// Pieces count more in the middle, pawns the further they got, and a king at home.
int Place(ChessPosition::Piece piece, int square) {
    const int row = ChessPosition::Row(square), column = ChessPosition::Column(square);
    const int advanced = piece.White ? row : 7 - row;
    const int central = 6 - std::abs(2 * row - 7) / 2 - std::abs(2 * column - 7) / 2;
    switch (piece.Type) {
        case Kind::Pawn:
            return advanced * 6 + (column >= 2 && column <= 5 ? advanced * 4 : 0);
        case Kind::Knight:
        case Kind::Bishop:
            return central * 7 + (advanced == 0 ? -15 : 0);
        case Kind::Queen:
            return central * 2;
        case Kind::King:
            return advanced == 0 ? (column == 6 || column == 2 ? 30 : 10) : -advanced * 15;
        default:
            return central;
    }
}

// Squares of the rectangle that a rook or a queen on one square keeps a king on another in.
int Confinement(int piece, int king) {
    const auto room = [](int line, int own) { return own < line ? line : own > line ? 7 - line : 8; };
    return room(ChessPosition::Row(piece), ChessPosition::Row(king)) *
           room(ChessPosition::Column(piece), ChessPosition::Column(king));
}

// A mate of a bare king lies beyond the search. The way there: fence it in, drive it to an edge, and bring the own king near.
int Hunt(const ChessPosition& position, bool byWhite) {
    const int hunter = position.KingOf(byWhite), prey = position.KingOf(!byWhite);
    const int row = ChessPosition::Row(prey), column = ChessPosition::Column(prey);
    const int rows = std::abs(row - ChessPosition::Row(hunter)), columns = std::abs(column - ChessPosition::Column(hunter));
    int value = 0, room = 64;
    for (int square = 0; square < 64; ++square) {
        const auto piece = position.At(square);
        value += Worth(piece.Type) + (piece.Type == Kind::Pawn ? Place(piece, square) : 0);
        if (piece.Type == Kind::Rook || piece.Type == Kind::Queen) room = std::min(room, Confinement(square, prey));
    }
    const int fromCentre = std::abs(2 * row - 7) / 2 + std::abs(2 * column - 7) / 2;
    return value + 10 * fromCentre - 2 * room - 4 * (rows + columns) - 4 * std::max(rows, columns) + 250;
}

int CountPieces(const ChessPosition& position) {
    int count = 0;
    for (int square = 0; square < 64; ++square) count += bool(position.At(square));
    return count;
}

class Search {
public:
    // Fail-hard alpha-beta; the score is from the mover's side.
    int Value(const ChessPosition& position, int depth, int alpha, int beta) {
        if (depth == 0 || ++_seen > Budget) return Quiet(position, alpha, beta);
        const auto moves = Ordered(position, position.LegalMoves());
        if (moves.empty()) return position.IsCheck() ? -Mate - depth : 0;
        for (const Move move : moves) {
            alpha = std::max(alpha, -Value(position.After(move), depth - 1, -beta, -alpha));
            if (alpha >= beta) return beta;
        }
        return alpha;
    }

    static std::vector<Move> Ordered(const ChessPosition& position, std::vector<Move> moves) {
        std::ranges::stable_sort(moves, std::greater{}, [&](Move move) {
            const int taken = Worth(position.At(move.To).Type);
            return Worth(move.Promotion) + (taken ? 10 * taken - Worth(position.At(move.From).Type) : 0);
        });
        return moves;
    }

    static int Material(const ChessPosition& position) {
        int sum = 0, whites = 0, blacks = 0;
        for (int square = 0; square < 64; ++square)
            if (const auto piece = position.At(square)) {
                const int value = Worth(piece.Type) + Place(piece, square);
                sum += piece.White == position.IsWhiteToMove() ? value : -value;
                ++(piece.White ? whites : blacks);
            }
        if ((whites == 1) == (blacks == 1)) return sum;
        const bool whiteHunts = blacks == 1;
        return Hunt(position, whiteHunts) * (whiteHunts == position.IsWhiteToMove() ? 1 : -1);
    }

private:
    // Goes on with captures only, so that no exchange is judged in its middle.
    int Quiet(const ChessPosition& position, int alpha, int beta, int depth = 4) {
        alpha = std::max(alpha, Material(position));
        if (alpha >= beta || depth == 0) return std::min(alpha, beta);
        auto moves = position.PossibleMoves();
        std::erase_if(moves, [&](Move move) { return !position.IsCapture(move) && move.Promotion != Kind::Queen; });
        for (const Move move : Ordered(position, std::move(moves))) {
            if (position.At(move.To).Type == Kind::King) return beta;  // the move before left its king standing in check
            alpha = std::max(alpha, -Quiet(position.After(move), -beta, -alpha, depth - 1));
            if (alpha >= beta) return beta;
        }
        return alpha;
    }

    int _seen = 0;
};

}  // namespace

std::optional<Move> ChessOpponent::Choose(const ChessPosition& position, const std::vector<ChessPosition>& earlier) {
    std::optional<Move> best;
    int alpha = -2 * Mate;
    Search search;
    auto moves = Search::Ordered(position, position.LegalMoves());
    // Against a bare king, the move that gains at once comes first among equals. Otherwise the gain is put off for ever.
    if (CountPieces(position) <= 3)
        std::ranges::stable_sort(moves, {}, [&](Move move) { return Search::Material(position.After(move)); });
    for (const Move move : moves) {
        const ChessPosition after = position.After(move);
        const int value = after.TimesIn(earlier) > 0 ? 0 : -search.Value(after, Depth - 1, -2 * Mate, -alpha);
        if (best && value <= alpha) continue;
        alpha = value;
        best = move;
    }
    return best;
}
