/*
 * Plays the host for the chess board and answers its commands with made-up states. OnMessageSync
 * reads a command and passes selections to AnswerSelection and moves to AnswerMove. Both start
 * from GameState, wrap the result with Envelope and deliver it through Send. The history of moves
 * is the only state that this class adds; it grows with each answered move and goes out with every
 * game state. White is both the user's color and the current player each time, so the turn never
 * passes on.
 */
#include "Debugging/ChessMockResponder.h"

#include "Activity/ChessCommands.h"
#include "Activity/ChessLog.h"
#include "Activity/ChessWire.h"
#include "Lifecycle/ActivityMessageFilter.h"
#include "Maths/IListExtensions.h"

#include <numeric>

namespace {

// Squares at distance 1 are offered as valid and those at exactly 2 as invalid. Squares farther
// away are in neither list.
constexpr int LegalRingRadius = 1, IllegalRingRadius = 2;

ChessCoordinate At(BoardSquare square) { return {.Row = square.Row, .Col = square.Col}; }

template <class Message>
BridgeMessage::Any Envelope(ChessActivityMessage type, const Message& message) {
    return BridgeMessage::Generic{ToGenericMessageType(type), ToJson(message, Dialect::Bridge)};
}

BridgeMessage::Any Lifecycle(LifecycleAction action) {
    return BridgeMessage::Lifecycle{action, "ChessActivity", Json(Json::Object()), {}};
}

// All squares at a king's distance, row by row.
std::vector<ChessMove> Ring(BoardSquare from, int radius) {
    std::vector<ChessMove> moves;
    for (int index = 0; index < ChessBoardGrid::SquareCount; ++index) {
        const BoardSquare to = ChessBoardGrid::IndexToDisplay(index);
        // The larger of the two differences counts: from row 4, column 4 to row 6, column 5 it is
        // max(2, 1) = 2. As only squares of the board are tried, a corner has 3 neighbors at
        // radius 1, not 8.
        if (std::max(std::abs(to.Row - from.Row), std::abs(to.Col - from.Col)) != radius) continue;
        moves.push_back({.From = At(from), .To = At(to)});
    }
    return moves;
}

ChessVectaUiStateMessage RandomOverlays() {
    // Shuffles all indices and takes the first three, so the two highlights and the previous move
    // never share a square.
    std::vector<int> squares(ChessBoardGrid::SquareCount);
    std::iota(squares.begin(), squares.end(), 0);
    IListExtensions::Shuffle(squares);
    const auto place = [&](int i) { return At(ChessBoardGrid::IndexToDisplay(squares[std::size_t(i)])); };
    ChessVectaUiStateMessage state;
    state.HighlightedSquares = {place(0), place(1)};
    state.PreviousMoveCoordinates = {{}, place(2)};
    return state;
}

}  // namespace

// Each button holds a function that builds its message when called, so every use of the random
// overlays draws new squares. The button that clears them sends a state with nothing filled in.
std::vector<MockMessageButton> ChessMockResponder::MessageButtons() const {
    using enum ChessActivityMessage;
    return {{"Chess Start Activity", [] { return Lifecycle(LifecycleAction::StartActivity); }},
            {"Chess End Activity", [] { return Lifecycle(LifecycleAction::EndActivity); }},
            {"Chess Random Overlays", [] { return Envelope(VectaUiState, RandomOverlays()); }},
            {"Chess Clear Overlays", [] { return Envelope(VectaUiState, ChessVectaUiStateMessage()); }},
            {"Chess Rounded Corners On", [] { return Envelope(Appearance, ChessAppearanceMessage{true}); }},
            {"Chess Rounded Corners Off", [] { return Envelope(Appearance, ChessAppearanceMessage{false}); }}};
}

Task<bool> ChessMockResponder::OnMessageInitialize() {
    // The base responder is awaited in any case. The activity is started from here only if that
    // returned false and there is a Receiver; the result is true either way.
    if (!co_await DefaultMockResponder::OnMessageInitialize() && Receiver)
        co_await Receiver->ReceiveMessage(Lifecycle(LifecycleAction::StartActivity));
    co_return true;
}

// Says whose turn it is, without which the board takes no input.
Task<> ChessMockResponder::OnMessageOnEngioDidEnterActivity() {
    Send(Envelope(ChessActivityMessage::GameState, GameState()));
    co_return;
}

Task<> ChessMockResponder::OnMessageDismiss(NativeScreen) {
    Send(Lifecycle(LifecycleAction::EndActivity));
    co_return;
}

// The returned text is empty on every path, as answers travel separately through Send. Text that
// cannot be read as a command is dropped without an answer.
std::string ChessMockResponder::OnMessageSync(const std::string& messageJson) {
    ChessActivityCommand command;
    try {
        command = ReadRecord<ChessActivityCommand>(messageJson, Dialect::Bridge);
    } catch (const JsonError&) { return {}; }
    if (command.Type == ChessActivityCommandType::PieceSelected) AnswerSelection(command.Payload["square"].Text());
    if (command.Type == ChessActivityCommandType::MoveAttempted)
        AnswerMove(command.Payload["fromSquare"].Text(), command.Payload["toSquare"].Text());
    return {};
}

void ChessMockResponder::AnswerSelection(const std::string& name) {
    const auto square = ChessBoardGrid::TryKmpFromSquareName(name);
    if (!square) return ChessLog.Log("Mock cannot answer a selection on '" + name + "'");
    // Starts from the common state, so that the answer to a selection still carries the history of
    // moves.
    auto state = GameState();
    state.SelectedPosition = At(*square);
    state.ValidMovesForSelectedPosition = Ring(*square, LegalRingRadius);
    state.InvalidMovesForSelectedPosition = Ring(*square, IllegalRingRadius);
    Send(Envelope(ChessActivityMessage::GameState, state));
}

void ChessMockResponder::AnswerMove(const std::string& fromName, const std::string& toName) {
    const auto from = ChessBoardGrid::TryKmpFromSquareName(fromName), to = ChessBoardGrid::TryKmpFromSquareName(toName);
    if (!from || !to) return ChessLog.Log("Mock cannot answer a move to '" + toName + "'");
    // The new entry is completed through this reference before GameState copies the history;
    // otherwise the message would lack its type and name.
    ChessMove& move = _history.emplace_back(ChessMove{.From = At(*from), .To = At(*to)});
    move.MoveType.Type = ChessWire::NormalMoveType;
    // Joins both names: "e2" and "e4" become "e2e4".
    move.MoveName = fromName + toName;
    Send(Envelope(ChessActivityMessage::GameState, GameState()));

    // The game state doesn't mark the square of the last move, so a second message follows with
    // the destination alone.
    ChessVectaUiStateMessage state;
    state.PreviousMoveCoordinates = {{}, At(*to)};
    Send(Envelope(ChessActivityMessage::VectaUiState, state));
}

ChessGameStateMessage ChessMockResponder::GameState() const {
    ChessGameStateMessage state;
    state.UserColor = state.CurrentPlayer = ChessWire::White;
    state.MoveHistory = _history;
    return state;
}

void ChessMockResponder::Send(const BridgeMessage::Any& message) {
    // Nobody waits for the delivery, and without a Receiver the message is dropped.
    if (Receiver) Receiver->ReceiveMessage(message).Forget();
}
