/*
 * Whole chess games are played through the app, and the pieces in the scene are compared with the
 * position that the host reports. Shown and Played write both as the same kind of text, so one
 * comparison finds a piece that is missing, doubled or misplaced. The status texts tell whose turn
 * it is, but the tests wait a little longer before they read the board, because Shown also expects
 * each piece to stand exactly on its square.
 */
#include "Board/ChessBoardGrid.h"
#include "ChessRules/ChessPosition.h"
#include "Items/ChessPiece.h"
#include "Player/Playthrough.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

namespace {

using testing::Contains;

// A learner who plays with one finger against the desktop's host.
struct ChessGame : Playthrough {
    // The learner's side goes to the game in the payload and is also kept, as Shown needs it to
    // turn the board back.
    ChessGame(const std::string& fen, bool isWhite = true)
        : Playthrough("chess", Json::Object{{"fen", fen}, {"userColor", isWhite ? "WHITE" : "BLACK"}}), IsWhite(isWhite) {
        Wait(0.5);
    }

    // Takes both squares in one word: "e2e4" is split into "e2" and "e4".
    void Drag(const std::string& move) {
        Play(fmt::format(R"({{"drag": "{}", "to": "{}"}})", move.substr(0, 2), move.substr(2)));
    }

    // The pieces that the board shows, as in "Ke1 ke8": White's in capitals, from a1 to h8.
    std::string Shown() {
        std::map<int, std::string> pieces;
        for (const ChessPiece* piece : All<ChessPiece>()) {
            // A piece that isn't spawned is off the board, though All still finds it.
            if (!piece->IsSpawned()) continue;
            // Square() is where the piece stands on the screen, as SquareToWorld below takes it
            // without asking for the side. For Black the board is turned, and turning it once more
            // gives the real square.
            const auto square = ChessBoardGrid::KmpToDisplay(piece->Square(), IsWhite);
            // The letters are picked by the number of the piece's type, so their order must follow
            // the enum: pawn, rook, knight, bishop, queen, king.
            const char* letters = piece->Color() == ChessPieceColor::White ? "PRNBQK" : "prnbqk";
            // Appended, not assigned: two pieces on d6 give "Pd6pd6", which can't equal what
            // Played returns. The map's keys put the squares in order.
            pieces[ChessBoardGrid::IndexOf(square)] += letters[int(piece->Type())] + ChessBoardGrid::KmpToSquareName(square);
            EXPECT_EQ(piece->GetTransform().Position(), ChessBoardGrid::SquareToWorld(piece->Square()));
        }
        std::string all;
        for (const auto& [square, piece] : pieces) all += (all.empty() ? "" : " ") + piece;
        return all;
    }

    // The same of the host's position, which a look tells.
    std::string Played() {
        const std::map<std::string, char> letters{{"PAWN", 'p'},   {"ROOK", 'r'},  {"KNIGHT", 'n'},
                                                  {"BISHOP", 'b'}, {"QUEEN", 'q'}, {"KING", 'k'}};
        const Json look = Look();
        std::string all;
        // Nothing is sorted here, so the look has to list the squares from a1 to h8 for the texts
        // to match.
        for (const Json& square : look["touchable"].Items()) {
            const std::string& piece = square["text"].Text();
            if (piece.empty()) continue;
            // WHITE and BLACK both have five letters, so the name of the piece starts at the sixth
            // index. An unknown name throws.
            const char letter = letters.at(piece.substr(6));
            all += (all.empty() ? "" : " ") +
                   ((piece.starts_with("WHITE") ? char(std::toupper(letter)) : letter) + square["name"].Text());
        }
        return all;
    }

    const bool IsWhite;
};

TEST(ChessGame, TheBoardShowsWhatIsPlayed) {
    // These moves do more than carry one piece to a free square: the first takes a pawn beside its
    // target, the second also brings the rook from a8 to d8, and the third swaps the pawn for the
    // chosen knight.
    const struct {
        const char* Fen;
        bool IsWhite;
        const char *Lines, *Moved;
    } games[] = {
        {"7k/8/8/3pP3/8/8/p7/7K w - d6 0 1", true, R"({"drag": "e5", "to": "d6"})", "Pd6"},  // in passing; the reply promotes
        {"r3k2r/p6p/8/8/8/8/P6P/R3K2R b KQkq - 0 1", false, "{\"tap\": \"e8\"}\n{\"tap\": \"c8\"}", "kc8 rd8"},
        {"8/P6k/7p/8/8/8/7K/8 w - - 0 1", true, "{\"drag\": \"a7\", \"to\": \"a8\"}\n{\"tap\": \"Knight\"}", "Na8"},
    };
    for (const auto& [fen, isWhite, lines, moved] : games) {
        ChessGame game(fen, isWhite);
        game.Play(lines);
        game.Until("Your opponent's move");
        // Checked before the reply, which might move or take the piece again.
        EXPECT_THAT(game.Played(), testing::HasSubstr(moved));
        game.Until("*Your move");
        game.Wait(1.5);
        EXPECT_EQ(game.Shown(), game.Played());
    }
}

TEST(ChessGame, SaysHowItEndedAndTakesNoMoreMoves) {
    // In the last game g1g2 raises the count of half-moves from 98 to 99 and the reply makes it
    // 100, so the draw comes without a second move of the learner.
    const std::array<const char*, 3> games[] = {
        {"7k/8/6K1/8/8/8/8/R7 w - - 0 1", "a1a8", "Checkmate. You win!"},
        {"7k/8/6K1/8/8/8/8/5Q2 w - - 0 1", "f1f7", "Stalemate. It's a draw"},
        {"7k/8/8/8/8/8/8/R5K1 w - - 98 80", "g1g2", "A draw: fifty moves without progress"},  // after the reply
    };
    for (const auto& [fen, move, ending] : games) {
        ChessGame game(fen);
        game.Drag(move);
        game.Until(ending);
        game.Wait(1);
        // In the third game this rook move would still be legal, so it is the ending that has to
        // stop it. The one message counted below is that of the first drag.
        game.Drag("a1a2");
        EXPECT_EQ(game.Messages("ChessActivityMessage.MoveAttempted").size(), 1u) << ending;
    }
}

TEST(ChessGame, ArrowKeysBrowseTheHistory) {
    ChessGame game("7k/8/8/8/8/8/P7/7K w - - 0 1");
    game.Drag("a2a4");
    game.Wait(2);
    // The reply isn't known beforehand, so the present is remembered as it was shown.
    const std::string present = game.Shown();
    game.Play(R"({"key": "left"}
                 {"wait": 1})");
    // One step back takes off the opponent's reply alone, so the pawn is still on a4.
    EXPECT_EQ(game.Shown(), "Kh1 Pa4 kh8");
    // Just one half-move is left to take back, so the second key press has to stay at the start.
    game.Play(R"({"key": "left"}
                 {"key": "left"}
                 {"wait": 1})");
    EXPECT_EQ(game.Shown(), "Kh1 Pa2 kh8");
    // While the past is shown, a tap on the board returns to the present and plays nothing: it is
    // still the learner's turn.
    game.Tap("d4");
    game.Wait(1);
    EXPECT_EQ(game.Shown(), present);
    EXPECT_THAT(game.Texts(), Contains("Your move"));
}

TEST(ChessGame, AnotherStartBeginsItAgain) {
    ChessGame game("7k/8/8/8/8/8/P7/7K w - - 0 1");
    game.Drag("a2a4");
    game.Wait(2);
    // The restart comes while an old position is shown. The drag below proves that the new game
    // isn't stuck in the history.
    game.Play(R"({"key": "left"}
                 {"host": "start"}
                 {"until": "Your move"}
                 {"wait": 0.5})");
    EXPECT_EQ(game.Shown(), "Kh1 Pa2 kh8");
    game.Drag("a2a3");
    game.Until("Your opponent's move");
}

// The reply is due 0.7 s after the start.
TEST(ChessGame, MayEndWhileTheOpponentThinks) {
    // The temporary game is destroyed at the end of this statement, 0.5 + 0.15 s after its start
    // and so just before the reply is due.
    ChessGame(ChessPosition::Start().Fen(), false).Wait(0.15);

    ChessGame game(ChessPosition::Start().Fen(), false);
    // The second between end and start lets the abandoned reply's time pass. White's men must all
    // be at home afterwards: the new reply isn't due yet, and the old one may not reach the new
    // game.
    game.Play(R"({"host": "end"}
                 {"wait": 1}
                 {"host": "start"}
                 {"until": "Your opponent's move"}
                 {"wait": 0.3})");
    EXPECT_THAT(game.Shown(), testing::StartsWith("Ra1 Nb1 Bc1 Qd1 Ke1 Bf1 Ng1 Rh1 Pa2 Pb2 Pc2 Pd2 Pe2 Pf2 Pg2 Ph2"));
}

}  // namespace
