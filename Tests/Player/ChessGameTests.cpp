#include "Application/CoreComponents.h"
#include "Board/ChessBoardGrid.h"
#include "Bridge/EngioBridgePlatform.h"
#include "Canvas/Button.h"
#include "ChessRules/ChessOpponent.h"
#include "Display/Camera.h"
#include "Display/Surface.h"
#include "Facilities/Facilities.h"
#include "Host/HostedActivity.h"
#include "Input/Input.h"
#include "Items/ChessPiece.h"
#include "MockHost/MockEngioBridgePlatform.h"
#include "Runtime/Engine.h"
#include "Scene/ComponentTypes.h"
#include "Scene/SceneObject.h"
#include "Support/TemporaryFolder.h"

#include <gtest/gtest.h>

namespace {

// A learner who plays with one finger against the desktop's host, and knows of the game what the host tells the board.
struct ChessGameTest : testing::Test, IMockBridgeReceiver {
    void Begin(const std::string& fen, const std::string& color) {
        const HostedActivity& chess = *HostedActivity::Find("chess");
        Json payload;
        payload.Set("fen", fen);
        payload.Set("userColor", color);
        IsWhite = color == "WHITE";
        TearDown();
        App = std::make_unique<Engine>();
        Host = chess.MakeResponder(payload);
        AddFacilities(*App, std::make_unique<OffscreenSurface>(135, 270), {{Files.Path + "/data", Files.Path + "/cache"}, true});
        App->Add<EngioBridgePlatform>(
            [this](EngioBridge& bridge) { return MakeShared<MockEngioBridgePlatform>(bridge, bridge, Host); });
        AddCoreComponents(App->Get<ComponentTypes>());
        chess.AddTo(*App);
        App->Get<Scenes>().Load("Bootstrap").Forget();
        Run(10);
        Module = std::exchange(Host->Receiver, this);
        ReceiveMessage(BridgeMessage::Lifecycle{LifecycleAction::StartActivity, std::string(chess.Id), {}, {}}).Forget();
        Run(20);
    }
    void TearDown() override {
        if (Host) Host->Receiver = Module;
        App.reset();
    }

    Task<> ReceiveMessage(BridgeMessage::Any message, double delay = 0) override {
        if (const auto* told = std::get_if<BridgeMessage::Generic>(&message))
            if (const Json& fen = told->Payload["fen"]["fenString"]; fen.IsText()) Position = ChessPosition::FromFen(fen.Text());
        return Module->ReceiveMessage(std::move(message), delay);
    }

    void Run(int frames) {
        for (int i = 0; i < frames; ++i) App->Step();
    }
    template <class T>
    std::vector<T*> All() {
        std::vector<T*> found;
        for (const auto& scene : App->Get<Scenes>().All())
            for (SceneObject* root : scene->Roots()) std::ranges::copy(root->FindAllBelow<T>(), std::back_inserter(found));
        return found;
    }
    BoardSquare Shown(int square) const {
        return ChessBoardGrid::KmpToDisplay({ChessPosition::Row(square), ChessPosition::Column(square)}, IsWhite);
    }
    Vector2 Screen(int square) {
        return Vector2(Camera::Main(*App)->WorldToScreen(ChessBoardGrid::SquareToWorld(Shown(square))));
    }

    static char Letter(char letter, bool isWhite) { return isWhite ? char(letter - 'a' + 'A') : letter; }
    // What stands where, from a1 to h8.
    std::string Board() {
        std::string board(64, '.');
        for (const ChessPiece* piece : All<ChessPiece>()) {
            if (!piece->IsSpawned()) continue;
            const auto square = ChessBoardGrid::KmpToDisplay(piece->Square(), IsWhite);
            const bool isWhite = piece->Color() == ChessPieceColor::White;
            board[std::size_t(ChessBoardGrid::IndexOf(square))] = Letter("prnbqk"[int(piece->Type())], isWhite);
            EXPECT_EQ(piece->GetTransform().Position(), ChessBoardGrid::SquareToWorld(piece->Square())) << Position->Fen();
        }
        return board;
    }
    static std::string BoardOf(const ChessPosition& position) {
        std::string board(64, '.');
        for (int square = 0; square < 64; ++square)
            if (const auto piece = position.At(square))
                board[std::size_t(square)] = Letter(" pnbrqk"[int(piece.Type)], piece.White);
        return board;
    }

    // What is rare comes first; pawns become knights.
    ChessPosition::Move ChooseMove() const {
        for (const auto move : Position->LegalMoves())
            if (move.Promotion == ChessPosition::Kind::Knight || Position->IsCastle(move) || Position->IsEnPassant(move))
                return move;
        return *ChessOpponent::Choose(*Position);
    }

    void Play(ChessPosition::Move move, bool byDragging) {
        auto& input = App->Get<Input>();
        const Vector2 from = Screen(move.From), to = Screen(move.To);
        input.FingerDown(0, from);
        Run(2);
        if (byDragging) {
            input.FingerMove(0, to);
            Run(3);
        } else {
            input.FingerUp(0, from);
            Run(2);
            input.FingerDown(0, to);
            Run(1);
        }
        input.FingerUp(0, to);
        Run(20);
        if (move.Promotion == ChessPosition::Kind::None) return;
        for (Button* button : All<Button>())
            if (button->Object().Parent()->Name == "Options" && button->Object().SiblingIndex() == 3) button->Clicked.Raise();
        Run(5);
    }

    TemporaryFolder Files;
    std::shared_ptr<IMockResponder> Host;
    std::unique_ptr<Engine> App;
    IMockBridgeReceiver* Module = nullptr;
    std::optional<ChessPosition> Position;
    bool IsWhite = true;
};

TEST_F(ChessGameTest, TheBoardShowsWhatIsPlayed) {
    const struct {
        const char *fen, *color;
    } games[] = {
        {"8/P6k/8/3pP3/8/8/p6K/8 w - d6 0 1", "WHITE"},
        {"r3k2r/p1ppqpb1/bn2pnp1/3PN3/1p2P3/2N2Q1p/PPPBBPPP/R3K2R w KQkq - 0 1", "BLACK"},
    };
    for (const auto& [fen, color] : games) {
        Begin(fen, color);
        for (int turn = 0; turn < 12 && !Position->IsCheckmate() && !Position->IsDraw(); ++turn) {
            if (Position->IsWhiteToMove() == IsWhite) {
                const auto move = ChooseMove();
                const auto after = Position->After(move);
                Play(move, turn % 4 < 2);
                ASSERT_EQ(Position->Fen(), after.Fen());
            } else {
                Run(50);
            }
            Run(15);
            ASSERT_EQ(Board(), BoardOf(*Position)) << Position->Fen();
        }
    }
}

TEST_F(ChessGameTest, EndsWithTheActivity) {
    Begin("rnbqkbnr/pppppppp/8/8/8/8/PPPPPPPP/RNBQKBNR w KQkq - 0 1", "WHITE");
    Play({12, 28}, true);
    const std::string left = Position->Fen();
    ReceiveMessage(BridgeMessage::Lifecycle{LifecycleAction::EndActivity, {}, {}, {}}).Forget();
    Run(60);
    EXPECT_EQ(Position->Fen(), left) << "the other side goes on alone";
}

}  // namespace
