/*
 * Plays a chess game between a learner and ChessOpponent and keeps the board module informed by
 * messages. Commands arrive in OnMessageSync; an attempted move is looked up among the legal ones
 * and goes to Play, perhaps after the choice of a promotion, and Play records and makes it, then
 * sends the new state. Replies, hints and the next game are delayed tasks that note _turn when
 * they start and give up if it has changed since. _history, _earlier and _earlierStates grow
 * together, one entry a move, and browsing reads them without touching the game.
 */
#include "Chess/ChessHost.h"

#include "Activity/ChessCommands.h"
#include "Activity/ChessWire.h"
#include "Board/ChessBoardGrid.h"
#include "Canvas/EventSystem.h"
#include "ChessRules/ChessOpponent.h"
#include "Display/Camera.h"
#include "Input/Input.h"
#include "Look/Seeing.h"
#include "Loop/Waits.h"
#include "Runtime/Engine.h"

#include <algorithm>

#include <fmt/format.h>

namespace {

using Kind = ChessPosition::Kind;

constexpr double ReplySeconds = 0.7, HintSeconds = 15, NextGameSeconds = 6;

std::string_view NameOf(Kind kind) {
    switch (kind) {
        case Kind::Pawn:
            return ChessWire::Pawn;
        case Kind::Knight:
            return ChessWire::Knight;
        case Kind::Bishop:
            return ChessWire::Bishop;
        case Kind::Rook:
            return ChessWire::Rook;
        case Kind::Queen:
            return ChessWire::Queen;
        case Kind::King:
            return ChessWire::King;
        case Kind::None:
            break;
    }
    return {};
}
std::string_view ColorName(bool isWhite) { return isWhite ? ChessWire::White : ChessWire::Black; }

int PointsOf(Kind kind) {
    // Indexed by the kind's number, so the entries must stay in the enum's order, with None first.
    // A king is worth nothing here, as chess never lets it be taken.
    constexpr int points[] = {0, 1, 3, 3, 5, 9, 0};
    return points[static_cast<int>(kind)];
}

ChessCoordinate At(int square) {
    const BoardSquare place{ChessPosition::Row(square), ChessPosition::Column(square)};
    return {.Row = place.Row,
            .Col = place.Col,
            .PositionName = ChessBoardGrid::KmpToSquareName(place),
            .SquareColor = std::string(ColorName((place.Row + place.Col) % 2 == 1))};
}

std::optional<int> SquareOf(const std::string& name) {
    const auto place = ChessBoardGrid::TryKmpFromSquareName(name);
    return place ? std::optional(ChessPosition::Square(place->Row, place->Col)) : std::nullopt;
}

}  // namespace

// The game's messages go through here, so the entry payload can shift their timing: with lateBy
// 0.5 and echoAfter 2, a message goes out after 0.5 s and again after 2.5 s. With both at zero it
// is sent once, without delay.
template <class Payload>
void ChessHost::Send(ChessActivityMessage type, const Payload& payload) {
    const BridgeMessage::Generic message{ToGenericMessageType(type), ToJson(payload, Dialect::Bridge)};
    const double lateBy = _payload["lateBy"].Number(), echoAfter = _payload["echoAfter"].Number();
    lateBy > 0 ? SendLater(message, lateBy).Forget() : SendToModule(Module(), message);
    if (echoAfter > 0) SendLater(message, lateBy + echoAfter).Forget();
}

// The message is taken by value, because the coroutine goes on after the caller's own copy is
// gone.
Task<> ChessHost::SendLater(BridgeMessage::Generic message, double seconds) {
    co_await Delay(seconds, Ended());
    SendToModule(Module(), message);
}

void ChessHost::OnEntered() {
    // A FEN that can't be read gives the usual start, and a colour other than black makes the
    // learner white. Both must be set before BeginGame, which builds the game from them.
    _start = Rules::FromFen(_payload["fen"].Text()).value_or(Rules::Start());
    _learnerIsWhite = !ChessWire::Matches(_payload["userColor"].Text(), ChessWire::Black);
    Send(ChessActivityMessage::Appearance, ChessAppearanceMessage{true});
    BeginGame();
}

// Nobody plays on: the next board would hear of it first.
void ChessHost::OnWillExit() { ++_turn; }

std::string ChessHost::Status() const {
    // Positions count from one and include the start: after 10 moves there are 11, and _browsed 0
    // reads as position 1 of 11.
    if (_browsed) return fmt::format("Position {} of {}. Tap the board to play on", *_browsed + 1, _history.size() + 1);
    switch (_ending) {
        using enum Rules::Ending;
        case Checkmate:
            // The side to move is the one that is mated, so a mate on the learner's turn is a
            // loss.
            return IsLearnersTurn() ? "Checkmate. Your opponent wins" : "Checkmate. You win!";
        case Stalemate:
            return "Stalemate. It's a draw";
        case FiftyMoves:
            return "A draw: fifty moves without progress";
        case TooFewPieces:
            return "A draw: too few pieces for a mate";
        case Repetition:
            return "A draw: the same position three times";
        case None:
            break;
    }
    if (!IsLearnersTurn()) return "Your opponent's move";
    return _position.IsCheck() ? "Check! Your move" : "Your move";
}

// The squares, by their names.
void ChessHost::See(Engine& engine, Sight& sight) const {
    const Camera* camera = Camera::Main(engine);
    for (int square = 0; camera && square < ChessBoardGrid::SquareCount; ++square) {
        const Vector3 centre = ChessBoardGrid{_learnerIsWhite}.KmpToWorld({Rules::Row(square), Rules::Column(square)});
        const Vector3 toCorner(0.4f, 0.4f, 0);
        Thing thing{.Source = Ref(*this).Lock(), .Name = At(square).PositionName, .IsTouchable = true};
        if (const auto piece = _position.At(square))
            thing.Text = fmt::format("{} {}", ColorName(piece.White), NameOf(piece.Type));
        thing.Area = ScreenAreaOf({centre - toCorner, centre + toCorner}, camera->GetView());
        thing.Window = sight.Screen();
        thing.ReachAt = [&events = engine.Get<EventSystem>()](Vector2 point) {
            return events.IsOverInterface(point) ? Reach::None : Reach::Exactly;
        };
        sight.Add(std::move(thing));
    }
}

void ChessHost::OnKeys(const Input& input) {
    // The game itself is the position after the last move. With 10 moves, left goes from the game
    // to 9, and right from there back to it; Browse clamps steps beyond either end.
    const int present = int(_history.size());
    if (input.WentDown("left")) Browse(_browsed.value_or(present) - 1);
    if (input.WentDown("right")) Browse(_browsed.value_or(present) + 1);
    if (input.WentDown("up")) Browse(0);
    if (input.WentDown("down")) Browse(present);
}

// Shows the position after so many moves. The last one is the game itself.
void ChessHost::Browse(int moves) {
    moves = std::clamp(moves, 0, int(_history.size()));
    const auto wanted = moves < int(_history.size()) ? std::optional(moves) : std::nullopt;
    // A waiting promotion blocks browsing, and OnMoveAttempted starts none while an earlier
    // position is shown, so the two never overlap. The promotion is tested first, which leaves
    // _browsed as it was; otherwise the exchange stores the new position and stops here if nothing
    // changed.
    if (_promotion || std::exchange(_browsed, wanted) == wanted) return;
    // _earlierStates[n] was recorded before move n was made, counting from 0, so it is the
    // position after n moves; entry 0 is the start.
    Send(ChessActivityMessage::MoveHistoryNavigationState,
         ChessMoveHistoryNavigationStateMessage{.HistoryPosition = wanted,
                                                .CanNavigatePrevious = moves > 0,
                                                .CanNavigateNext = wanted.has_value(),
                                                .DisplayedGameState = wanted ? _earlierStates[moves] : GameState()});
    SendUiState();
}

// Says so even if it shows the game already: the board may have missed it.
void ChessHost::ReturnToGame() {
    if (_browsed) return Browse(int(_history.size()));
    Send(ChessActivityMessage::MoveHistoryNavigationState, ChessMoveHistoryNavigationStateMessage());
}

void ChessHost::BeginGame() {
    _position = _start;
    _ending = _position.GetEnding();
    _history.clear();
    _earlier.clear();
    _earlierStates.clear();
    _browsed.reset();
    _selected.reset();
    _promotion.reset();
    _hints.clear();
    _points.assign(ChessBoardGrid::SquareCount, {});
    _pieces.clear();
    // A piece's id is the name of the square it starts on, and it keeps the id wherever it goes,
    // while its key in _pieces follows its square.
    for (int square = 0; square < ChessBoardGrid::SquareCount; ++square)
        if (const auto piece = _position.At(square)) _pieces[square] = {At(square).PositionName, piece};
    ++_turn;
    Send(ChessActivityMessage::GameState, GameState());
    SendUiState();
    if (IsOver()) return;
    if (IsLearnersTurn())
        HintWhenIdle().Forget();
    else
        PlayReply().Forget();
}

std::string ChessHost::OnMessageSync(const std::string& json) {
    const auto command = ReadRecord<ChessActivityCommand>(json, Dialect::Bridge);
    const auto text = [&](std::string_view member) { return command.Payload[member].Text(); };
    using Type = ChessActivityCommandType;
    if (command.Type == Type::BoardTapped) ReturnToGame();
    if (command.Type == Type::PieceSelected) OnPieceSelected(text("square"));
    if (command.Type == Type::SelectionCleared) _selected.reset();
    if (command.Type == Type::MoveAttempted) OnMoveAttempted(text("fromSquare"), text("toSquare"));
    if (command.Type == Type::PromotionChosen) OnPromotionChosen(text("pieceType"));
    return {};
}

void ChessHost::OnPieceSelected(const std::string& square) {
    _selected = SquareOf(square);
    Send(ChessActivityMessage::GameState, GameState());
}

void ChessHost::OnMoveAttempted(const std::string& from, const std::string& to) {
    _selected.reset();
    _promotion.reset();
    if (_browsed) return;  // the board is about to hear of the earlier position, and then takes the piece back
    const auto moves = _position.LegalMoves();
    // A pawn that reaches the last row can have several moves with the same two squares, one for
    // each new piece. The first found stands for them until the choice sets its Promotion.
    const auto move =
        std::ranges::find_if(moves, [&](Rules::Move one) { return one.From == SquareOf(from) && one.To == SquareOf(to); });
    if (IsOver() || !IsLearnersTurn() || move == moves.end())
        return Send(ChessActivityMessage::IllegalMove,
                    ChessIllegalMoveMessage{_position.IsCheck() ? "KingInCheck" : "NotAllowed"});
    if (move->Promotion == Kind::None) return PlayLearnersMove(*move);
    // The pawn hasn't moved in _position yet. OnPromotionChosen finishes the move; until then
    // hints and browsing hold back.
    _promotion = *move;
    SendUiState(true);
}

void ChessHost::OnPromotionChosen(const std::string& pieceType) {
    if (!_promotion) return;
    auto move = *std::exchange(_promotion, std::nullopt);
    // A name that fits none of the four leaves the kind the move was found with.
    for (const Kind kind : {Kind::Queen, Kind::Rook, Kind::Bishop, Kind::Knight})
        if (ChessWire::Matches(pieceType, NameOf(kind))) move.Promotion = kind;
    PlayLearnersMove(move);
}

void ChessHost::PlayLearnersMove(Rules::Move move) {
    Play(move);
    if (!IsOver()) PlayReply().Forget();
}

void ChessHost::Play(Rules::Move move) {
    _selected.reset();
    // The order matters. The earlier position and state are stored before the move enters
    // _history, with the selection gone, and Describe, CountPoints and MovePieces read _position
    // as it was before the move. Describe also needs _pieces untouched, to find the captured piece
    // and whether the mover has moved.
    _earlier.push_back(_position);
    _earlierStates.push_back(GameState());
    _history.push_back(Describe(move));
    CountPoints(move);
    MovePieces(move);
    _position = _position.After(move);
    _ending = _position.GetEnding(_earlier);
    _hints.clear();
    ++_turn;
    Send(ChessActivityMessage::Arrows, ChessArrowsMessage{});
    Send(ChessActivityMessage::GameState, GameState());
    SendUiState();
    if (IsOver()) BeginNextGame().Forget();
}

void ChessHost::MovePieces(Rules::Move move) {
    const auto carry = [this](int from, int to) {
        // Extracting the node moves the piece with its id under a new key. A piece on the target
        // square is erased first, since insert would otherwise fail and drop the moving one. The
        // square moved from must hold a piece, as an empty node has no key.
        auto piece = _pieces.extract(from);
        _pieces.erase(to);
        piece.key() = to;
        piece.mapped().HasMoved = true;
        _pieces.insert(std::move(piece));
    };
    // The pawn taken en passant stands beside the mover, on its row and in the target's column:
    // for e5 to d6 it is the one on d5.
    if (_position.IsEnPassant(move)) _pieces.erase(Rules::Square(Rules::Row(move.From), Rules::Column(move.To)));
    if (_position.IsCastle(move)) {
        const bool isShort = move.To > move.From;
        // The move names the king's squares, and the rook's follow from the target. King e1 to g1
        // takes the rook from h1 to f1; king e1 to c1 takes it from a1 to d1.
        carry(isShort ? move.To + 1 : move.To - 2, isShort ? move.To - 1 : move.To + 1);
    }
    carry(move.From, move.To);
    if (move.Promotion != Kind::None) _pieces[move.To].Kind.Type = move.Promotion;
}

// Each square of the board, as it is drawn, has an indicator whose triggers only ever grow.
void ChessHost::CountPoints(Rules::Move move) {
    if (!_position.IsCapture(move)) return;
    const Kind taken = _position.IsEnPassant(move) ? Kind::Pawn : _position.At(move.To).Type;
    // Play calls this before changing _position, so the side to move is still the one that
    // captures. The learner taking a rook shows +5, the opponent taking one -5.
    const bool isGain = IsLearnersTurn();
    const auto square = ChessBoardGrid::KmpToDisplay({Rules::Row(move.To), Rules::Column(move.To)}, _learnerIsWhite);
    auto& indicator = _points[ChessBoardGrid::IndexOf(square)];
    indicator.TriggerProperties.emplace_back(isGain ? ChessWire::CorrectPointTrigger : ChessWire::IncorrectPointTrigger);
    indicator.StringProperties[std::string(ChessWire::PointsTextProperty)] =
        (isGain ? "+" : "-") + std::to_string(PointsOf(taken));
}

Task<> ChessHost::PlayReply() {
    const int turn = _turn;
    co_await Delay(ReplySeconds, Ended());
    if (turn != _turn) co_return;
    if (const auto reply = ChessOpponent::Choose(_position, _earlier)) Play(*reply);
    if (!IsOver()) HintWhenIdle().Forget();
}

// The other side begins the next game, but not while the learner looks at the last one.
Task<> ChessHost::BeginNextGame() {
    const int turn = _turn;
    // While the learner browses, the wait repeats, so the new game begins up to 6 s after the
    // return to the old one.
    co_await Delay(NextGameSeconds, Ended());
    while (_browsed && turn == _turn) co_await Delay(NextGameSeconds, Ended());
    if (turn != _turn) co_return;
    _learnerIsWhite = !_learnerIsWhite;
    BeginGame();
}

Task<> ChessHost::HintWhenIdle() {
    const int turn = _turn;
    co_await Delay(HintSeconds, Ended());
    // The opponent's choice for the learner's side serves as the advice. It isn't worked out if a
    // move has been made or a promotion waits.
    const auto best = turn == _turn && !_promotion ? ChessOpponent::Choose(_position, _earlier) : std::nullopt;
    if (!best) co_return;
    ChessArrow arrow{.From = At(best->From), .To = At(best->To), .Reason = "hint"};
    arrow.ArrowColor = ChessWire::Yellow;
    Send(ChessActivityMessage::Arrows, ChessArrowsMessage{{arrow}});
    _hints = {At(best->From)};
    SendUiState();
}

ChessPieceData ChessHost::Describe(int square) const {
    // The lookup throws for an empty square, so callers must pass an occupied one.
    const Piece& piece = _pieces.at(square);
    const char letter = " pnbrqk"[static_cast<int>(piece.Kind.Type)];
    return {.Id = piece.Id,
            .Type = std::string(NameOf(piece.Kind.Type)),
            .Color = std::string(ColorName(piece.Kind.White)),
            .FenSymbol = std::string(1, piece.Kind.White ? static_cast<char>(letter - 'a' + 'A') : letter),
            .HasMoved = piece.HasMoved};
}

// The move must not have been played yet: its pieces are read from _position and _pieces, where
// the mover still stands on From.
ChessMove ChessHost::Describe(Rules::Move move) const {
    ChessMove described{.From = At(move.From), .To = At(move.To)};
    described.Color = ColorName(_position.At(move.From).White);
    described.PieceType = NameOf(_position.At(move.From).Type);
    described.MoveName = described.From.PositionName + described.To.PositionName;
    described.MoveType.Type = ChessWire::NormalMoveType;
    if (move.Promotion != Kind::None) {
        described.MoveType.Type = ChessWire::PromotionMoveType;
        described.MoveType.PromotionPieceType = NameOf(move.Promotion);
    }
    if (_position.IsCastle(move)) {
        const bool isShort = move.To > move.From;
        described.MoveType.Type = ChessWire::CastleMoveType;
        described.MoveType.RookPosition = At(isShort ? move.To + 1 : move.To - 2);
        described.MoveType.NewRookPosition = At(isShort ? move.To - 1 : move.To + 1);
    }
    if (_position.IsCapture(move)) {
        const int square = _position.IsEnPassant(move) ? Rules::Square(Rules::Row(move.From), Rules::Column(move.To)) : move.To;
        described.CapturePiece = Describe(square);
        described.CapturePosition = At(square);
    }
    described.FirstMoveForPiece = !_pieces.at(move.From).HasMoved;
    return described;
}

std::vector<ChessMove> ChessHost::MovesFrom(int square, const std::vector<Rules::Move>& moves) const {
    std::vector<ChessMove> described;
    // The promotions of a pawn to one square differ in the new piece alone, so the queen's stands
    // for them and the target is listed once.
    for (const auto move : moves)
        if (move.From == square && (move.Promotion == Kind::None || move.Promotion == Kind::Queen))
            described.push_back(Describe(move));
    return described;
}

ChessGameStateMessage ChessHost::GameState() const {
    ChessGameStateMessage state;
    state.Fen.FenString = _position.Fen();
    state.Fen.PiecePlacementString = state.Fen.FenString.substr(0, state.Fen.FenString.find(' '));
    state.Fen.ActiveColor = ColorName(_position.IsWhiteToMove());
    for (const auto& [square, piece] : _pieces)
        state.ChessBoardState.PieceIdToPosition[piece.Id] = {Describe(square), At(square)};
    state.SetupModel = ChessGameSetupModel{.FenNotation = _start.Fen()};
    state.UserColor = ColorName(_learnerIsWhite);
    // The board knows no draws; it takes no move while the turn is the other side's.
    state.CurrentPlayer = ColorName(IsOver() && !_position.IsCheckmate() ? !_learnerIsWhite : _position.IsWhiteToMove());
    state.MoveHistory = _history;
    if (_selected) {
        const auto legal = _position.LegalMoves();
        auto others = _position.PossibleMoves();
        // Removing the legal moves leaves those that are possible but not allowed, which the board
        // gets as a separate list.
        std::erase_if(others, [&](Rules::Move move) { return std::ranges::find(legal, move) != legal.end(); });
        state.SelectedPosition = At(*_selected);
        state.ValidMovesForSelectedPosition = MovesFrom(*_selected, legal);
        state.InvalidMovesForSelectedPosition = MovesFrom(*_selected, others);
    }
    if (_position.IsCheck())
        state.KingColorAndSpecialState = {std::string(ColorName(_position.IsWhiteToMove())),
                                          std::string(_position.IsCheckmate() ? ChessWire::Checkmate : ChessWire::Check)};
    return state;
}

void ChessHost::SendUiState(bool isPromoting) {
    ChessVectaUiStateMessage state;
    state.IsPromoting = isPromoting;
    state.HighlightedSquares = _hints;
    // The move that led to the position on view: browsing position 3 marks _history[2], and the
    // start, position 0, marks nothing.
    if (const int moves = _browsed.value_or(int(_history.size())); moves > 0)
        state.PreviousMoveCoordinates = {{_history[moves - 1].From, _history[moves - 1].To}};
    auto& properties = state.VectaAssetData.emplace().ViewModelProperties.emplace();
    properties.StringProperties[std::string(ChessWire::PawnPromotionTextProperty)] = "Your pawn made it! It becomes a…";
    properties.ListProperties[std::string(ChessWire::PointIndicatorsList)] = _points;
    Send(ChessActivityMessage::VectaUiState, state);
}
