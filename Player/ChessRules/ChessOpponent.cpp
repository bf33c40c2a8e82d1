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

    static int Material(const ChessPosition& position) {
        int sum = 0;
        for (int square = 0; square < 64; ++square)
            if (const auto piece = position.At(square)) {
                const int value = Worth(piece.Type) + Place(piece, square);
                sum += piece.White == position.IsWhiteToMove() ? value : -value;
            }
        return sum;
    }

    int _seen = 0;
};

}  // namespace

std::optional<Move> ChessOpponent::Choose(const ChessPosition& position) {
    std::optional<Move> best;
    int alpha = -2 * Mate;
    Search search;
    for (const Move move : Search::Ordered(position, position.LegalMoves())) {
        const int value = -search.Value(position.After(move), Depth - 1, -2 * Mate, -alpha);
        if (best && value <= alpha) continue;
        alpha = value;
        best = move;
    }
    return best;
}
