/*
 * Links the chess board with the host app. Messages from the host pass the filter and end in the
 * board's Ingest methods; the board's events travel the other way, as JSON commands over the
 * bridge. CreateLifecycle sets up both directions, and Dispose ends the board's events and the
 * record of incoming messages. A second start doesn't build the activity anew but resets the board
 * in place. The dismiss button, the exit and the second start share one flag, which keeps the host
 * from being asked twice.
 */
#include "Activity/ChessActivity.h"

#include "Activity/ChessActivityFilter.h"
#include "Activity/ChessCommands.h"
#include "Activity/ChessLog.h"
#include "Board/ChessBoardStatic.h"
#include "Bridge/EngioBridge.h"
#include "Canvas/Button.h"
#include "Debugging/ChessMessageLogger.h"
#include "Lifecycle/ActivityIdentifier.h"

namespace {

std::string NameOf(BoardSquare square) { return ChessBoardGrid::KmpToSquareName(square); }

}  // namespace

// The services are kept as plain pointers, so they must outlive the activity. The board is held by
// a reference that has to be locked before each use.
void ChessActivity::Construct(ConstructBase<AbstractActivity>, EngioBridge& bridge, ChessActivityFilter& messageFilter,
                              ChessBoardStatic& board, ChessMessageLogger& messageLogger,
                              const ActivityIdentifier& activityIdentifier) {
    _bridge = &bridge;
    _messageFilter = &messageFilter;
    _board = board;
    _messageLogger = &messageLogger;
    _activityIdentifier = &activityIdentifier;
}

void ChessActivity::OnCreated() {
    // The button is optional: without one there is simply nothing to subscribe to.
    if (const auto button = _dismissButton.Lock()) button->Clicked.Subscribe(*this, [this] { OnDismissClicked(); });
}

Task<> ChessActivity::CreateLifecycle(CancelToken) {
    ChessLog.Log("Initialize Chess");
    SubscribeToHost();
    SubscribeToBoard();  // last: a message that came earlier is handled above and must raise no command
    co_return;
}

Task<> ChessActivity::ConstructScene(CancelToken) {
    ChessLog.Log("Construct Chess");
    co_return;
}

Task<> ChessActivity::EnterTransition(CancelToken) {
    ChessLog.Log("Enter Chess");
    co_return;
}

Task<> ChessActivity::ExitTransition(CancelToken) {
    // From here on OnDismissClicked ignores taps, also when the host started the exit without one.
    _hasAskedToLeave = true;  // the host wants it to go
    ChessLog.Log("Exit Chess");
    co_return;
}

Task<> ChessActivity::DeconstructScene(CancelToken) {
    ChessLog.Log("Deconstruct Chess");
    co_return;
}

Task<> ChessActivity::Dispose(CancelToken) {
    ChessLog.Log("Dispose Chess");
    // Ends the board's subscriptions first, so that it can't cause further commands while the rest
    // is taken down.
    for (auto& subscription : _boardEvents) subscription.Dispose();
    _incomingMessages.Dispose();
    co_return;
}

void ChessActivity::SubscribeToHost() {
    // Only records what arrives, whatever its type; the routes below do the handling.
    _incomingMessages = _bridge->OnActivity.Subscribe(
        *this, [this](const BridgeMessage::Generic& message) { _messageLogger->RecordIncomingMessage(message); });

    // Builds one route from a message type to a board method. Message is deduced from the method's
    // parameter, so the parsed type always fits the method. The compiler doesn't compare it with
    // the enum value, though: whoever adds a route has to pair those two correctly.
    const auto route = [this]<class Message>(ChessActivityMessage type, void (ChessBoardStatic::*ingest)(const Message&)) {
        // The handler outlives this function, so it copies the method pointer. It locks the board
        // for each message, and drops the message when the board is gone.
        return ChessActivityFilter::To<Message>(type, [this, ingest](const Message& message) {
            if (const auto board = _board.Lock()) (*board.*ingest)(message);
        });
    };
    _messageFilter->Subscribe(
        *this, {route(ChessActivityMessage::GameState, &ChessBoardStatic::IngestGameState),
                route(ChessActivityMessage::VectaUiState, &ChessBoardStatic::IngestVectaUiState),
                route(ChessActivityMessage::IllegalMove, &ChessBoardStatic::IngestIllegalMove),
                route(ChessActivityMessage::MoveHistoryNavigationState, &ChessBoardStatic::IngestMoveHistoryNavigationState),
                route(ChessActivityMessage::Arrows, &ChessBoardStatic::IngestArrows),
                route(ChessActivityMessage::Appearance, &ChessBoardStatic::IngestAppearance)});
}

void ChessActivity::SubscribeToBoard() {
    using Command = ChessActivityCommandType;
    const auto board = _board.Lock();
    // The handles are kept in _boardEvents because Dispose needs them to end the subscriptions. A
    // new board event belongs in this list too.
    _boardEvents = {
        board->BoardTapped.Subscribe(*this, [this] { SendCommand(Command::BoardTapped); }),
        board->PieceSelected.Subscribe(*this,
                                       [this](const BoardSquare& square) {
                                           // Squares leave as names and not as the board's own
                                           // values, here and in the other payloads.
                                           SendCommand(Command::PieceSelected, ChessPieceSelectedPayload{NameOf(square)});
                                       }),
        board->SelectionCleared.Subscribe(*this,
                                          [this](const BoardSquare& square) {
                                              SendCommand(Command::SelectionCleared,
                                                          ChessSelectionClearedPayload{NameOf(square)});
                                          }),
        board->MoveAttempted.Subscribe(*this,
                                       [this](const BoardMove& move) {
                                           SendCommand(Command::MoveAttempted,
                                                       ChessMoveAttemptedPayload{NameOf(move.From), NameOf(move.To)});
                                       }),
        board->PromotionChosen.Subscribe(*this,
                                         [this](const std::string& pieceType, const BoardSquare& square) {
                                             // Carries the chosen piece as well as the square, as
                                             // this event raises two values.
                                             SendCommand(Command::PromotionChosen,
                                                         ChessPromotionChosenPayload{pieceType, NameOf(square)});
                                         }),
        board->LegalMoveHovered.Subscribe(*this,
                                          [this](const BoardSquare& square) {
                                              SendCommand(Command::LegalMoveHovered,
                                                          ChessLegalMoveHoveredPayload{NameOf(square)});
                                          }),
        board->KingBoomed.Subscribe(*this, [this] { SendCommand(Command::KingBoomed); }),
    };
}

template <class Payload>
void ChessActivity::SendCommand(const char* type, const Payload& payload) {
    ChessActivityCommand command{type};
    // A command such as BoardTapped has nothing to add, and its Payload stays as it was
    // constructed. The constexpr test keeps ToJson from being compiled for nullptr_t.
    if constexpr (!std::same_as<Payload, std::nullptr_t>) command.Payload = ToJson(payload, Dialect::Bridge);
    // Sending comes before recording, so a send that throws leaves no outgoing record.
    _bridge->Native().SendMessageSync(ToJson(command, Dialect::Bridge));
    _messageLogger->RecordOutgoingMessage(command);
}

// Handles a new start without building the scene again. The subscriptions made in CreateLifecycle
// stay in use, so nothing is subscribed here; doing so would deliver each event twice.
ActivityReentryEvaluationResult ChessActivity::EvaluateReentry(const LifecyclePayload&) {
    // Without this the dismiss button would stay dead after the first exit.
    _hasAskedToLeave = false;
    // The board is reset before the host hears of the entry, so whatever state the host sends in
    // answer is not wiped by the reset.
    if (const auto board = _board.Lock()) board->ResetBoard();
    auto& host = _bridge->Native();
    // The host gets the calls of an entry in their order: will enter, loaded with the activity's
    // name, did enter.
    host.OnEngioWillEnterActivity();
    Json properties;
    properties.Set("engio_activity_id", _activityIdentifier->Name);
    host.OnEngioDidLoadActivity(properties);
    host.OnEngioDidEnterActivity();
    return {ActivityReentryEvaluationResult::Outcome::HandleManually, "Reset the chess board in place"};
}

// Once for each start: a host would close a screen of its own for the second tap of a quick learner.
void ChessActivity::OnDismissClicked() {
    // Set by an earlier tap or by ExitTransition, and cleared in EvaluateReentry. Of two quick
    // taps, the second ends here once the first has reached the host.
    if (_hasAskedToLeave) return;
    ChessLog.Log("Dismiss Chess");
    _bridge->Native().Dismiss(NativeScreen::None);
    _hasAskedToLeave = true;  // unless the host has failed, and the learner has to ask again
}
