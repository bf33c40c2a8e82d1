// The real chess scene on a scripted host that only says what a test tells it to say.
#pragma once
#include "Activity/ChessMessages.h"
#include "Animation/DecorationAnimations.h"
#include "Application/CoreComponents.h"
#include "Board/ChessBoardGrid.h"
#include "Bridge/EngioBridgePlatform.h"
#include "Canvas/Button.h"
#include "Canvas/TextLabel.h"
#include "ChessComponents.h"
#include "Display/Camera.h"
#include "Display/Surface.h"
#include "Facilities/Facilities.h"
#include "Input/Input.h"
#include "Items/BoardPools.h"
#include "Lifecycle/ActivityMessageFilter.h"
#include "MockHost/DefaultMockResponder.h"
#include "MockHost/MockEngioBridgePlatform.h"
#include "Runtime/Engine.h"
#include "Scene/ComponentTypes.h"
#include "Scene/SceneObject.h"
#include "Support/TemporaryFolder.h"
#include "Widgets/VectaPlayer.h"

#include <gmock/gmock.h>

// Listens in place of the host: each synchronous message is noted in Heard as one line of text and
// gets an empty answer. The board therefore has no reply to an attempt until the test sends one
// with Say().
struct ChessTestHost final : DefaultMockResponder {
    // "PieceSelected e2", "MoveAttempted e2 e4".
    std::vector<std::string> Heard;
    // Also empties the list, so the next check sees just what was heard since.
    std::vector<std::string> Take() { return std::exchange(Heard, {}); }
    int Dismissals = 0;
    bool Fails = false;

    std::string OnMessageSync(const std::string& text) override {
        if (Fails) throw std::runtime_error("The host has failed");
        const Json message = Json::Parse(text);
        // The type "ChessActivityMessage.MoveAttempted" loses its prefix, then the payload's
        // values follow in their order and without their names: "MoveAttempted e2 e4".
        std::string heard = message["type"].Text().substr(std::string_view("ChessActivityMessage.").size());
        for (const auto& [name, value] : message["payload"].Members()) heard += ' ' + value.Text();
        Heard.push_back(heard);
        return {};
    }
    Task<> OnMessageDismiss(NativeScreen) override {
        ++Dismissals;
        co_return;
    }
};

// A screen that can be turned or resized.
struct ResizableSurface final : Surface {
    explicit ResizableSurface(const glm::ivec2& size) : Size(size) {}
    void MakeCurrent() override { Context.MakeCurrent(); }
    glm::ivec2 Pixels() const override { return Size; }
    bool IsVisible() const override { return false; }
    void Present() override {}

    // Refers to the fixture's ScreenSize, so a test resizes the screen by assigning to that, and
    // it has to outlive the surface. The graphics context comes from the tiny offscreen surface
    // below, whatever size is reported.
    const glm::ivec2& Size;
    OffscreenSurface Context{1, 1};
};

struct ChessBoardTest : testing::Test {
    void SetUp() override {
        // The component types and artboards are registered before the scene is loaded. Loading
        // isn't awaited, so frames are run to let it finish before the activity starts, and again
        // before the test begins.
        AddFacilities(App, std::make_unique<ResizableSurface>(ScreenSize), {{Files.Path + "/data", Files.Path + "/cache"}, true});
        App.Add<EngioBridgePlatform>(
            [this](EngioBridge& bridge) { return MakeShared<MockEngioBridgePlatform>(bridge, bridge, Host); });
        AddCoreComponents(App.Get<ComponentTypes>());
        AddChessComponents(App.Get<ComponentTypes>());
        AddChessArtboards(App.Get<VectaPlayer>());
        App.Get<Scenes>().Load("Bootstrap").Forget();
        Run(10);
        Send(LifecycleAction::StartActivity);
        Run(10);
    }

    void Send(LifecycleAction action) {
        Host->Receiver->ReceiveMessage(BridgeMessage::Lifecycle{action, "ChessActivity", {}, {}}).Forget();
    }

    void Run(int frames) {
        for (int i = 0; i < frames; ++i) App.Step();
    }
    // Long enough for a piece to finish its glide, which the tests rely on; the bursts of points
    // are given 200 frames instead.
    void Settle() { Run(40); }

    template <class Message>
    void Say(ChessActivityMessage type, const Message& message) {
        Host->Receiver->ReceiveMessage(BridgeMessage::Generic{ToGenericMessageType(type), ToJson(message, Dialect::Bridge)})
            .Forget();
    }

    // Pieces by id: {"pawn", "Pe2"} is a white pawn.
    using Pieces = std::vector<std::pair<std::string, std::string>>;
    inline static const Pieces Start = {{"king", "Ke1"}, {"rook", "Ra1"}, {"pawn", "Pe2"}, {"foe", "pd3"}, {"enemy", "ke8"}};
    // The name must be a real square. Impossible coordinates have to be written out by hand, as
    // the test of squares that don't exist does.
    static ChessCoordinate At(const std::string& name) {
        const auto square = ChessBoardGrid::TryKmpFromSquareName(name);
        return {.Row = square->Row, .Col = square->Col};
    }
    static ChessMove Move(const std::string& squares) {
        return {.From = At(squares.substr(0, 2)), .To = At(squares.substr(2, 2)), .MoveName = squares};
    }
    // The FEN string has an empty board, so the pieces come from the map of ids. Its last number
    // follows the length of the history, and so does the player to move: after {"e2e4"} it ends in
    // 2 and it is BLACK's turn. States with equally many moves have the same string.
    ChessGameStateMessage State(const Pieces& pieces, const std::vector<std::string>& history = {}) const {
        ChessGameStateMessage state;
        state.Fen.FenString = "8/8/8/8/8/8/8/8 w - - 0 " + std::to_string(history.size() + 1);
        state.UserColor = UserColor;
        state.CurrentPlayer = history.size() % 2 ? "BLACK" : "WHITE";
        for (const auto& [id, place] : pieces) {
            auto& position = state.ChessBoardState.PieceIdToPosition[id];
            position.Piece.FenSymbol = place.substr(0, 1);
            position.Position = At(place.substr(1));
        }
        for (const auto& move : history) state.MoveHistory.push_back(Move(move));
        return state;
    }
    void SayState(const ChessGameStateMessage& state) { Say(ChessActivityMessage::GameState, state); }
    // The answer to a selection: the squares to which the piece may go, and those that only look like it.
    void SayMoves(ChessGameStateMessage state, const std::string& from, const std::vector<std::string>& legal,
                  const std::vector<std::string>& illegal = {}) {
        state.SelectedPosition = At(from);
        for (const auto& to : legal) state.ValidMovesForSelectedPosition.push_back(Move(from + to));
        for (const auto& to : illegal) state.InvalidMovesForSelectedPosition.push_back(Move(from + to));
        SayState(state);
    }

    // In the whole scene, active or not.
    template <class T>
    std::vector<T*> All() {
        std::vector<T*> found;
        for (const auto& scene : App.Get<Scenes>().All())
            for (const SceneObject* root : scene->Roots()) std::ranges::copy(root->FindAllBelow<T>(), std::back_inserter(found));
        return found;
    }
    // Compares where the pieces are drawn. Board() doesn't: it names the squares they belong to,
    // even while they are still gliding there.
    void ExpectAllOnTheirSquares() {
        for (const ChessPiece* piece : All<ChessPiece>())
            if (piece->IsSpawned())
                EXPECT_EQ(piece->GetTransform().Position(), ChessBoardGrid::SquareToWorld(piece->Square())) << NameOf(*piece);
    }
    Rect ScreenRectOf(const std::string& name) {
        const auto rects = All<RectTransform>();
        // The name must exist in the scene; of several objects that have it, the first one found
        // counts.
        const RectTransform& found = **std::ranges::find(rects, name, [](const auto* rect) { return rect->Object().Name; });
        const auto onScreen = [&](Vector2 point) { return Vector2(found.GetTransform().PointToWorld({point, 0})); };
        return Rect::Between(onScreen(found.GetRect().Min()), onScreen(found.GetRect().Max()));
    }

    // What stands on the board: "Ke1 Pe2", by name.
    std::string Board() {
        std::vector<std::string> found;
        for (const ChessPiece* piece : All<ChessPiece>())
            if (piece->IsSpawned()) found.push_back(NameOf(*piece));
        // Sorted so that the order of the pieces in the scene doesn't matter. Capitals sort first,
        // which puts White ahead: "Ke1 Ra1 ke8".
        std::ranges::sort(found);
        std::string text;
        for (const auto& name : found) text += (text.empty() ? "" : " ") + name;
        return text;
    }
    std::string NameOf(const ChessPiece& piece) const {
        // The letters have to stand in the order of the piece type's enumerators, whose values are
        // the index.
        const char letter = "prnbqk"[static_cast<int>(piece.Type())];
        return std::string(1, piece.Color() == ChessPieceColor::White ? char(letter - 'a' + 'A') : letter) +
               NameOf(piece.Square());
    }

    // What the board shows besides its pieces: "MoveDot e3", "HintOverlay a1", "Arrow e2e4", and whatever is unusual about a
    // piece.
    std::vector<std::string> Shown() {
        std::vector<std::string> shown;
        for (const BoardDecoration* mark : All<BoardDecoration>()) {
            if (!mark->IsSpawned()) continue;
            // Marks from a decoration pool are known by the name of the pool's object; an arrow is
            // recognised by its drawing animation.
            if (const auto* pool = dynamic_cast<BoardDecorationPool*>(mark->OwnerPool()))
                shown.push_back(pool->Object().Name + " " + NameOf(mark->Square()));
            else if (const auto* drawing = mark->GetAnimation<DecorationArrowDrawAnimation>())
                shown.push_back("Arrow to " + NameOf(drawing->Context().Square));
        }
        for (const ChessPiece* piece : All<ChessPiece>()) {
            if (!piece->IsSpawned()) continue;
            const SceneObject& layer = *piece->Object().Parent();
            if (layer.Name == "Dragged Pieces") shown.push_back("In front: " + NameOf(*piece));
            if (piece->GetTransform().Rotation() != NoRotation) shown.push_back("Tilted: " + NameOf(*piece));
        }
        for (const TextLabel* label : All<TextLabel>())
            if (label->IsActive() && label->Object().Name == "Title") shown.push_back("Asks: " + label->Text());
        return shown;
    }
    std::string NameOf(BoardSquare square) const {
        return ChessBoardGrid::KmpToSquareName(ChessBoardGrid::KmpToDisplay(square, UserColor == "WHITE"));
    }

    Vector2 Screen(const std::string& square) {
        // Worked out anew on each call, so the point follows the current screen size and the side
        // that is at the bottom.
        ChessBoardGrid grid;
        grid.WhiteAtBottom = UserColor == "WHITE";
        return Vector2(Camera::Main(App)->WorldToScreen(grid.KmpToWorld(*ChessBoardGrid::TryKmpFromSquareName(square))));
    }
    void Tap(const std::string& square) {
        auto& input = App.Get<Input>();
        input.FingerDown(0, Screen(square));
        // These frames let the press be handled before the release arrives.
        Run(2);
        input.FingerUp(0, Screen(square));
        Run(2);
    }
    void Drag(const std::string& from, const std::string& to) {
        auto& input = App.Get<Input>();
        input.FingerDown(0, Screen(from));
        Run(2);
        // Goes half the way and then the whole, a frame each, so the board sees a finger that
        // moves and not one that jumps.
        for (const float part : {0.5f, 1.0f}) {
            input.FingerMove(0, Mix(Screen(from), Screen(to), part));
            Run(1);
        }
        input.FingerUp(0, Screen(to));
        Run(2);
    }

    TemporaryFolder Files;
    std::shared_ptr<ChessTestHost> Host = MakeAlone<ChessTestHost>();
    // Declared before App and so destroyed after it, because the surface inside App keeps a
    // reference to this size.
    glm::ivec2 ScreenSize{390, 844};
    Engine App;
    // Set it before building states or touching squares, since State(), Screen() and NameOf() read
    // it.
    std::string UserColor = "WHITE";
};
