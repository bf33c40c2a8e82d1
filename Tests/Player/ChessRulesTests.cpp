/*
 * The rules are checked by counting move trees and by positions whose ending is known, the
 * opponent by letting it play. A position is a value: After returns the next one, and the caller
 * keeps the earlier ones in a list that GetEnding and Choose need to see repetitions. Moves are
 * pairs of square numbers that run from a1 = 0 along the ranks to h8 = 63, so g1 is 6 and f3 is 2
 * * 8 + 5 = 21.
 */
#include "ChessRules/ChessOpponent.h"

#include <gtest/gtest.h>

namespace {

// Counts the move sequences of the given length, which must be at least 1. A move too many in one
// position and one too few in another could cancel out, but hardly in all the cases below.
long Perft(const ChessPosition& position, int depth) {
    const auto moves = position.LegalMoves();
    // The last moves needn't be played, as their number is the count: 20 at the start position.
    if (depth == 1) return static_cast<long>(moves.size());
    long count = 0;
    for (const auto move : moves) count += Perft(position.After(move), depth - 1);
    return count;
}

// The well-known counts of all games from positions that are full of castles, pins, promotions and en passant.
TEST(ChessRules, AllowsExactlyTheLegalMoves) {
    const struct {
        const char* fen;
        int depth;
        long count;
    } cases[] = {
        {"rnbqkbnr/pppppppp/8/8/8/8/PPPPPPPP/RNBQKBNR w KQkq - 0 1", 3, 8902},
        {"r3k2r/p1ppqpb1/bn2pnp1/3PN3/1p2P3/2N2Q1p/PPPBBPPP/R3K2R w KQkq - 0 1", 3, 97862},
        {"8/2p5/3p4/KP5r/1R3p1k/8/4P1P1/8 w - - 0 1", 4, 43238},
        {"r3k2r/Pppp1ppp/1b3nbN/nP6/BBP1P3/q4N2/Pp1P2PP/R2Q1RK1 w kq - 0 1", 3, 9467},
        {"rnbq1k1r/pp1Pbppp/2p5/8/2B5/8/PPP1NnPP/RNBQK2R w KQ - 1 8", 3, 62379},
    };
    for (const auto& [fen, depth, count] : cases) {
        const auto position = ChessPosition::FromFen(fen);
        ASSERT_TRUE(position) << fen;
        // Writing the position out again shows that reading it lost nothing, neither castling
        // rights nor counters.
        EXPECT_EQ(position->Fen(), fen);
        EXPECT_EQ(Perft(*position, depth), count) << fen;
    }
}

TEST(ChessRules, RefusesWhatIsNoPosition) {
    // Besides text that is cut short there are boards without kings, ranks of nine squares, such
    // as "kK7" with 2 + 7, and a letter that is no piece.
    for (const char* fen : {"", "8/8/8/8/8/8/8/8 w - - 0 1", "rnbqkbnr/pppppppp/9/8/8/8/PPPPPPPP/RNBQKBNR w", "kK/8",
                            "kK7/8/8/8/8/8/8/8", "kKx5/8/8/8/8/8/8/8"})
        EXPECT_FALSE(ChessPosition::FromFen(fen)) << fen;
    EXPECT_EQ(ChessPosition::FromFen("4k3/8/8/4P3/8/8/8/4K3 w - d6 0 1")->Fen(), "4k3/8/8/4P3/8/8/8/4K3 w - - 0 1")
        << "there is no pawn to take in passing";
}

TEST(ChessRules, KnowsWhenTheGameIsOver) {
    using enum ChessPosition::Ending;
    // The order of the checks matters: with the count at 100 a mate is still a mate, while the
    // same count without one is a draw. At 99 the game goes on.
    const std::pair<const char*, ChessPosition::Ending> cases[] = {
        {"rnb1kbnr/pppp1ppp/8/4p3/6Pq/5P2/PPPPP2P/RNBQKBNR w KQkq - 1 3", Checkmate},
        {"R6k/8/6K1/8/8/8/8/8 b - - 100 90", Checkmate},
        {"7k/5Q2/6K1/8/8/8/8/8 b - - 0 1", Stalemate},
        {"7k/8/6K1/8/8/8/8/R7 b - - 100 90", FiftyMoves},
        {"7k/8/6K1/8/8/8/8/6N1 b - - 0 1", TooFewPieces},
        {"7k/8/6K1/8/8/8/8/R7 b - - 99 90", None},
    };
    for (const auto& [fen, ending] : cases) EXPECT_EQ(ChessPosition::FromFen(fen)->GetEnding(), ending) << fen;

    std::vector<ChessPosition> earlier;
    ChessPosition position = ChessPosition::Start();
    // Each round takes both knights out and back, four half-moves. After two rounds the start
    // position stands for the third time, twice in the list and once as the current one.
    for (int round = 0; round < 2; ++round)
        for (const ChessPosition::Move knight : {ChessPosition::Move{6, 21}, {62, 45}, {21, 6}, {45, 62}}) {
            EXPECT_EQ(position.GetEnding(earlier), None);
            // The position is stored before the move is made, so the list never holds the current
            // one.
            position = earlier.emplace_back(position).After(knight);
        }
    EXPECT_EQ(position.GetEnding(earlier), Repetition);
}

TEST(ChessOpponent, MatesABareKing) {
    for (const char* fen : {"8/8/8/3k4/8/8/8/K6Q w - - 0 1", "r6k/8/8/8/3K4/8/8/8 b - - 0 1"}) {
        std::vector<ChessPosition> earlier;
        ChessPosition position = *ChessPosition::FromFen(fen);
        // The opponent plays both sides, and any ending stops the loop. Shuffling about would end
        // in a draw by repetition or by the fifty moves, so the mate proves that it makes
        // progress.
        while (position.GetEnding(earlier) == ChessPosition::Ending::None) {
            const auto move = *ChessOpponent::Choose(position, earlier);
            position = earlier.emplace_back(position).After(move);
        }
        EXPECT_TRUE(position.IsCheckmate()) << position.Fen();
    }
}

TEST(ChessOpponent, PlaysSensibly) {
    // 0 to 56 is a1 to a8, and 21 to 31 is the knight from f3 to h4.
    const struct {
        const char* fen;
        ChessPosition::Move move;
    } cases[] = {
        {"6k1/5ppp/8/8/8/8/5PPP/R5K1 w - - 0 1", {0, 56}},                              // mates on the back rank
        {"rnb1kbnr/pppp1ppp/8/4p3/4P2q/5N2/PPPP1PPP/RNBQKB1R w KQkq - 0 1", {21, 31}},  // takes a queen that stands free
    };
    for (const auto& [fen, move] : cases) EXPECT_EQ(ChessOpponent::Choose(*ChessPosition::FromFen(fen)), move) << fen;
    // Without a legal move there is nothing to choose, and the result is empty.
    EXPECT_FALSE(ChessOpponent::Choose(*ChessPosition::FromFen("7k/5Q2/6K1/8/8/8/8/8 b - - 0 1")));
}

}  // namespace
