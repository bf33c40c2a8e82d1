// A player who does anything at any time, against an app that answers late and says things twice.
#include "Board/ChessBoardGrid.h"
#include "Canvas/Button.h"
#include "Chess/ChessHost.h"
#include "ChessRules/ChessPosition.h"
#include "Display/Camera.h"
#include "Items/ChessPiece.h"
#include "Player/Playthrough.h"

#include <random>

#include <fmt/format.h>
#include <gtest/gtest.h>

namespace {

// Its choices are drawn from _random, so a failing game can be played again from its seed.
// PlayAbout makes the trouble, Rest lets it settle and compares the board with the host, and
// _diary holds the gestures since the last rest for the message of a failure.
class RestlessPlayer : public Playthrough {
public:
    // The wait is the first line played, so it starts the activity. Without it there would be no
    // board to touch and no ChessHost to ask.
    RestlessPlayer(unsigned seed, const Json& payload) : Playthrough("chess", payload), _random(seed) { Wait(1); }

    // A few gestures, half of them towards a legal move.
    void PlayAbout() {
        for (int gesture = 0; gesture < 8; ++gesture) DoAnything();
    }

    // Takes the hands off and waits until nothing is under way any more. Then the board must show the host's position.
    void Rest() {
        // The gestures have already lifted their own fingers, so the module gets releases here for
        // fingers that aren't down.
        for (int finger = 0; finger < 2; ++finger) Host.Module().TouchUp(finger, 0, 0);
        Play(R"({"key": "down"})");
        // These 90 frames let a choice of promotion appear. It is answered before the long wait of
        // 540 frames, which is for late answers and echoes, since an open choice would leave the
        // move unfinished.
        Pass(90);
        Promote();
        Pass(9 * 60);
        EXPECT_EQ(ShownPosition(), HostsPosition()) << _diary;
        _diary.clear();
    }

private:
    int Any(int count) { return int(_random() % unsigned(count)); }
    void Pass(int frames) {
        for (int i = 0; i < frames; ++i) Host.Step();
    }
    void PassAMoment() { Pass(1 + Any(12)); }

    void DoAnything() {
        const auto [from, to] = Any(2) ? AnyLegalMove() : std::pair(Any(64), Any(64));
        // 0 to 3 drag, 4 to 6 tap one square and then the other, 7 and 8 promote, 9 and 10 press a
        // key, and 11 acts for the host. It is the first number on a line of the diary.
        const int what = Any(12);
        _diary += fmt::format("{}: {} to {}\n", what, from, to);
        if (what < 7) {
            Down(0, from);
            if (what == 0) Down(1, Any(64));
            if (what < 4) Move(0, to);
            // The release below still follows, so the module gets an up after a cancel.
            if (what == 1) Host.Module().TouchCancel(0);
            if (what == 2) Play(R"({"key": "left"})");
            Up(0, what < 4 ? to : from);
            if (what >= 4) Down(0, to), Up(0, to);
            if (what == 0) Up(1, Any(64));
        } else if (what < 9) {
            Promote();
        } else if (what < 11) {
            const char* const keys[] = {"left", "right", "up", "down"};
            Play(fmt::format(R"({{"key": "{}"}})", keys[Any(4)]));
        } else {
            const HostAction actions[] = {HostAction::Start, HostAction::Theme, HostAction::Pause};
            const HostAction action = actions[Any(3)];
            Host.Do(action);
            PassAMoment();
            if (action == HostAction::Pause) Host.Do(HostAction::Resume);
        }
        PassAMoment();
    }

    void Down(int finger, int square) { Touch(&EngioModule::TouchDown, finger, square); }
    void Move(int finger, int square) { Touch(&EngioModule::TouchMove, finger, square); }
    void Up(int finger, int square) { Touch(&EngioModule::TouchUp, finger, square); }
    void Touch(void (EngioModule::*touch)(int, float, float), int finger, int square) {
        const ChessBoardGrid grid{IsWhite()};
        const Vector3 centre = grid.KmpToWorld({ChessPosition::Row(square), ChessPosition::Column(square)});
        // Screen places count up from the lower edge and touches down from the upper one: 400 of
        // 540 is passed on as 140.
        const Vector3 place = Camera::Main(Host.GetEngine())->WorldToScreen(centre);
        (Host.Module().*touch)(finger, place.x, Host.Pixels().y - place.y);
        PassAMoment();
    }
    // Does nothing when no choice is open. It returns right after the first click, since that may
    // remove buttons the list still points to.
    void Promote() {
        for (Button* button : All<Button>())
            if (button->IsActive() && button->Object().Parent()->Name == "Options") return button->Clicked.Raise();
    }

    const ChessHost& App() const { return dynamic_cast<const ChessHost&>(*Host.App().OnScreen()); }
    bool IsWhite() const { return App().IsLearnerWhite(); }
    std::pair<int, int> AnyLegalMove() {
        const auto moves = App().Position().LegalMoves();
        // After mate or stalemate there is no move to pick, and Any(0) would divide by zero.
        if (moves.empty()) return {Any(64), Any(64)};
        const auto move = moves[std::size_t(Any(int(moves.size())))];
        return {move.From, move.To};
    }

    // Keeps just the first field of the FEN, the placement, because whose turn it is and the
    // counters can't be read off the pieces.
    std::string HostsPosition() const {
        const std::string fen = App().Position().Fen();
        return fen.substr(0, fen.find(' '));
    }
    // As in a position's text. What stands askew is told as well.
    std::string ShownPosition() {
        std::array<char, 64> board{};
        std::string askew;
        for (const ChessPiece* piece : All<ChessPiece>()) {
            if (!piece->IsSpawned()) continue;
            const auto square = ChessBoardGrid::KmpToDisplay(piece->Square(), IsWhite());
            const char letter = "prnbqk"[int(piece->Type())];
            char& there = board[std::size_t(ChessPosition::Square(square.Row, square.Col))];
            // Places are compared exactly, so a piece that is still sliding counts as askew, and
            // so does a second piece on an occupied square. The words added for it occur in no
            // FEN, so the comparison in Rest fails.
            const bool isAskew = piece->GetTransform().Position() != ChessBoardGrid::SquareToWorld(piece->Square()) ||
                                 piece->GetTransform().Rotation() != NoRotation || there;
            if (isAskew) askew += " and not on " + ChessBoardGrid::KmpToSquareName(square);
            there = piece->Color() == ChessPieceColor::White ? char(letter - 'a' + 'A') : letter;
        }
        std::string text;
        for (int row = 7; row >= 0; --row) {
            int gap = 0;
            for (int column = 0; column < 8; ++column) {
                const char letter = board[std::size_t(ChessPosition::Square(row, column))];
                // For 6k1 the gap grows to 6, is written and reset before the k, and the one empty
                // square after it is written when the row ends.
                if (letter && gap) text += std::to_string(std::exchange(gap, 0));
                letter ? void(text += letter) : void(++gap);
            }
            if (gap) text += std::to_string(gap);
            if (row) text += '/';
        }
        return text + askew;
    }

    std::mt19937 _random;
    std::string _diary;
};

// With --gtest_shuffle --gtest_repeat=N each round plays other games.
TEST(RestlessChess, TheBoardEndsUpAsTheHostSays) {
    // The last game has three pawns on each side one step from promotion, so choices come up
    // early.
    const Json apps[] = {Json::Object{}, Json::Object{{"lateBy", 0.2}, {"userColor", "BLACK"}}, Json::Object{{"lateBy", 0.5}},
                         Json::Object{{"lateBy", 0.1}, {"echoAfter", 0.5}, {"userColor", "BLACK"}},
                         Json::Object{{"fen", "4k3/PPP5/8/8/8/8/ppp5/4K3 w - - 0 1"}, {"lateBy", 0.3}, {"echoAfter", 0.4}}};
    // Without shuffling the random seed is 0 and the five games get 1 to 5; with a seed of 7 they
    // get 7001 to 7005. Repeats raise it by one, and the factor keeps their games from
    // overlapping.
    auto seed = unsigned(testing::UnitTest::GetInstance()->random_seed()) * 1000;
    for (const Json& app : apps) {
        SCOPED_TRACE(fmt::format("seed {}, {}", ++seed, app.Print()));
        RestlessPlayer player(seed, app);
        for (int rest = 0; rest < 4 && !HasFailure(); ++rest) {
            player.PlayAbout();
            player.Rest();
        }
    }
}

}  // namespace
