#include "Chess/ChessHost.h"

#include "Activity/ChessCommands.h"
#include "Activity/ChessWire.h"
#include "Board/ChessBoardGrid.h"
#include "ChessRules/ChessOpponent.h"
#include "Lifecycle/ActivityMessageFilter.h"

#include <algorithm>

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
    const auto place = ChessBoardGrid::KmpFromSquareName(name);
    return place ? std::optional(ChessPosition::Square(place->Row, place->Col)) : std::nullopt;
}

}  // namespace

ChessHost::ChessHost(const Json& payload)
    : _start(ChessPosition::FromFen(payload["fen"].Text()).value_or(ChessPosition::Start())),
      _position(_start),
      _learnerIsWhite(!ChessWire::Matches(payload["userColor"].Text(), ChessWire::Black)) {}

Task<> ChessHost::OnMessageOnEngioDidEnterActivity() {
    Send(ChessActivityMessage::Appearance, ChessAppearanceMessage{true});
    BeginGame();
    co_return;
}

// Nobody plays on: the next board would hear of it first.
Task<> ChessHost::OnMessageOnEngioWillExitActivity() {
    ++_turn;
    co_return;
}

void ChessHost::BeginGame() {
    _position = _start;
    _history.clear();
    _selected.reset();
    _promotion.reset();
    _hints.clear();
    _points.assign(ChessBoardGrid::SquareCount, {});
    _pieces.clear();
    for (int square = 0; square < ChessBoardGrid::SquareCount; ++square)
        if (const auto piece = _position.At(square)) _pieces[square] = {At(square).PositionName, piece};
    ++_turn;
    Send(ChessActivityMessage::GameState, GameState());
    SendUiState();
    if (IsLearnersTurn())
        HintWhenIdle().Forget();
    else
        PlayReply().Forget();
}

std::string ChessHost::OnMessageSync(const std::string& messageJson) {
    const auto command = ReadRecord<ChessActivityCommand>(messageJson, Dialect::Bridge);
    const auto text = [&](std::string_view member) { return command.Payload[member].Text(); };
    using Type = ChessActivityCommandType;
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

// Always answers at once: the board waits, and takes a late answer for a refusal.
void ChessHost::OnMoveAttempted(const std::string& from, const std::string& to) {
    _selected.reset();
    const auto moves = _position.LegalMoves();
    const auto move =
        std::ranges::find_if(moves, [&](Rules::Move one) { return one.From == SquareOf(from) && one.To == SquareOf(to); });
    if (!IsLearnersTurn() || move == moves.end())
        return Send(ChessActivityMessage::IllegalMove,
                    ChessIllegalMoveMessage{_position.IsCheck() ? "KingInCheck" : "NotAllowed"});
    if (move->Promotion == Kind::None) return PlayLearnersMove(*move);
    _promotion = *move;
    SendUiState(true);
}

void ChessHost::OnPromotionChosen(const std::string& pieceType) {
    if (!_promotion) return;
    auto move = *std::exchange(_promotion, std::nullopt);
    for (const Kind kind : {Kind::Queen, Kind::Rook, Kind::Bishop, Kind::Knight})
        if (ChessWire::Matches(pieceType, NameOf(kind))) move.Promotion = kind;
    PlayLearnersMove(move);
}

void ChessHost::PlayLearnersMove(Rules::Move move) {
    Play(move);
    if (!IsOver()) PlayReply().Forget();
}

void ChessHost::Play(Rules::Move move) {
    _history.push_back(Describe(move));
    CountPoints(move);
    MovePieces(move);
    _position = _position.After(move);
    _hints.clear();
    ++_turn;
    Send(ChessActivityMessage::Arrows, ChessArrowsMessage{});
    Send(ChessActivityMessage::GameState, GameState());
    SendUiState();
    if (IsOver()) BeginNextGame().Forget();
}

void ChessHost::MovePieces(Rules::Move move) {
    const auto carry = [this](int from, int to) {
        auto piece = _pieces.extract(from);
        _pieces.erase(to);
        piece.key() = to;
        piece.mapped().HasMoved = true;
        _pieces.insert(std::move(piece));
    };
    if (_position.IsEnPassant(move)) _pieces.erase(Rules::Square(Rules::Row(move.From), Rules::Column(move.To)));
    if (_position.IsCastle(move)) {
        const bool isShort = move.To > move.From;
        carry(isShort ? move.To + 1 : move.To - 2, isShort ? move.To - 1 : move.To + 1);
    }
    carry(move.From, move.To);
    if (move.Promotion != Kind::None) _pieces[move.To].Kind.Type = move.Promotion;
}

// Each square of the board, as it is drawn, has an indicator whose triggers only ever grow.
void ChessHost::CountPoints(Rules::Move move) {
    if (!_position.IsCapture(move)) return;
    const Kind taken = _position.IsEnPassant(move) ? Kind::Pawn : _position.At(move.To).Type;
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
    if (const auto reply = ChessOpponent::Choose(_position)) Play(*reply);
    if (!IsOver()) HintWhenIdle().Forget();
}

// The other side begins the next game.
Task<> ChessHost::BeginNextGame() {
    const int turn = _turn;
    co_await Delay(NextGameSeconds, Ended());
    if (turn != _turn) co_return;
    _learnerIsWhite = !_learnerIsWhite;
    BeginGame();
}

Task<> ChessHost::HintWhenIdle() {
    const int turn = _turn;
    co_await Delay(HintSeconds, Ended());
    const auto best = turn == _turn && !_promotion ? ChessOpponent::Choose(_position) : std::nullopt;
    if (!best) co_return;
    ChessArrow arrow{.From = At(best->From), .To = At(best->To), .Reason = "hint"};
    arrow.ArrowColor = ChessWire::Yellow;
    Send(ChessActivityMessage::Arrows, ChessArrowsMessage{{arrow}});
    _hints = {At(best->From)};
    SendUiState();
}

ChessPieceData ChessHost::Describe(int square) const {
    const Piece& piece = _pieces.at(square);
    const char letter = " pnbrqk"[static_cast<int>(piece.Kind.Type)];
    return {.Id = piece.Id,
            .Type = std::string(NameOf(piece.Kind.Type)),
            .Color = std::string(ColorName(piece.Kind.White)),
            .FenSymbol = std::string(1, piece.Kind.White ? static_cast<char>(letter - 'a' + 'A') : letter),
            .HasMoved = piece.HasMoved};
}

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
    state.CurrentPlayer = ColorName(_position.IsWhiteToMove());
    state.MoveHistory = _history;
    if (_selected) {
        const auto legal = _position.LegalMoves();
        auto others = _position.PossibleMoves();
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
    if (!_history.empty()) state.PreviousMoveCoordinates = {{_history.back().From, _history.back().To}};
    auto& properties = state.VectaAssetData.emplace().ViewModelProperties.emplace();
    properties.StringProperties[std::string(ChessWire::PawnPromotionTextProperty)] = "Your pawn made it! It becomes a…";
    properties.ListProperties[std::string(ChessWire::PointIndicatorsList)] = _points;
    Send(ChessActivityMessage::VectaUiState, state);
}

// As from the native app: the board hears of it in the next frame, after all that it is doing now.
template <class Message>
void ChessHost::Send(ChessActivityMessage type, const Message& message) {
    GetLife()->GetLoop()->Post(
        [host = Ref(*this), envelope = BridgeMessage::Generic{ToGenericMessageType(type), ToJson(message, Dialect::Bridge)}] {
            const auto sender = host.Lock();
            if (sender && sender->Receiver) sender->Receiver->ReceiveMessage(envelope).Forget();
        });
}
