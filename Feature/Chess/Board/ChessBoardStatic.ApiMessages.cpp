// What the host says: shown now, or as soon as the pieces have arrived.
#include "Board/ChessBoardStatic.h"

#include "Activity/ChessLog.h"
#include "Board/ChessBoardArrows.h"
#include "Board/ChessBoardSurface.h"
#include "Board/ChessSquareOverlays.h"
#include "Items/ChessPiece.h"
#include "Logging/WarnOnce.h"
#include "Loop/Clocks.h"
#include "Vecta/ChessPieceStateControllers.h"

#include <algorithm>

#include <fmt/format.h>

namespace {

std::optional<std::string> SetupFenOf(const ChessGameStateMessage& message) {
    return message.SetupModel ? message.SetupModel->FenNotation : std::nullopt;
}

std::optional<ChessKingState> KingStateOf(const ChessGameStateMessage& message) {
    const auto& king = message.KingColorAndSpecialState;
    return king ? ChessWire::TryParseKingState(king->SpecialState) : std::nullopt;
}

// Before its first move a game has no earlier position, and one with other moves belongs to another game.
bool IsEarlierPosition(const ChessGameStateMessage& position, const ChessGameStateMessage& live) {
    const auto &moves = position.MoveHistory, &all = live.MoveHistory;
    const auto isSame = [](const ChessMove& one, const ChessMove& other) { return one.Squares() == other.Squares(); };
    return !all.empty() && moves.size() <= all.size() && std::equal(moves.begin(), moves.end(), all.begin(), isSame);
}

}  // namespace

void ChessBoardStatic::IngestGameState(const ChessGameStateMessage& message) {
    _hasNews = true;
    _state.Live = std::make_shared<const ChessGameStateMessage>(message);
    if (_state.Browsed && !IsEarlierPosition(*_state.Browsed, message)) _state.Browsed.reset();
    if (!_state.Browsed) CatchUp();
}

void ChessBoardStatic::IngestMoveHistoryNavigationState(const ChessMoveHistoryNavigationStateMessage& message) {
    _hasNews = true;
    if (message.HistoryPosition) {
        if (_state.Live && !IsEarlierPosition(message.DisplayedGameState, *_state.Live)) return;
        _state.Browsed = std::make_shared<const ChessGameStateMessage>(message.DisplayedGameState);
    } else if (!std::exchange(_state.Browsed, nullptr)) {
        return;
    }
    CatchUp();
}

void ChessBoardStatic::CatchUp() {
    _state.HasWaiting = _motion.has_value();
    if (_state.HasWaiting) return;
    // Kept, since the host may answer within these calls.
    if (const auto browsed = _state.Browsed)
        ShowPosition(*browsed);
    else if (const auto live = _state.Live)
        ShowGame(*live);
}

void ChessBoardStatic::ShowGame(const ChessGameStateMessage& message) {
    if (TurnRound(message) || !_state.Game || _state.Game->SetupFen != SetupFenOf(message)) BeginGame(message);
    _state.Game->UserColor = ChessWire::TryParseColor(message.UserColor);
    _state.Game->CurrentPlayer = ChessWire::TryParseColor(message.CurrentPlayer);
    if (!_state.Game->UserColor || !_state.Game->CurrentPlayer)
        WarnOnce(ChessLog,
                 fmt::format("No piece can be moved: the game state's userColor is \"{}\" and its currentPlayer \"{}\", where "
                             "\"white\" or \"black\" is expected",
                             message.UserColor, message.CurrentPlayer));

    const int moves = static_cast<int>(message.MoveHistory.size()), before = std::exchange(_state.Game->PlayedMoves, moves);
    if (moves == before + 1 && TryPlayAddedMove(message)) return;  // the rest follows when the piece has arrived
    if (moves < before) _points.Reset(moves);
    if (moves != before) {
        EndPromotion();
        PutDown();
        _state.Moves.reset();
    }
    if (message.SelectedPosition)
        TakeMoveList(message);
    else if (_state.Attempt)
        HearRefusal(false);  // the host has answered and added no move
    SyncPieces(message);
    _state.Game->IsShown = true;
    ApplyPieceStates(message);
    if (_state.Selected && !_state.Attempt && CurrentMode() == Mode::Waiting) PutDown();
}

void ChessBoardStatic::ShowPosition(const ChessGameStateMessage& message) {
    EndPromotion();
    PutDown();
    if (_state.Game) _state.Game->IsShown = false;
    if (TurnRound(message) && !message.Fen.FenString.empty()) SetBoard(message.Fen.FenString);
    SyncPieces(message);
    ApplyPieceStates(message);
}

bool ChessBoardStatic::TurnRound(const ChessGameStateMessage& message) {
    const auto userColor = ChessWire::TryParseColor(message.UserColor);
    const bool wantsWhite = userColor == ChessPieceColor::White;
    if (!userColor || wantsWhite == _coordinates.WhiteAtBottom) return false;
    _coordinates.WhiteAtBottom = wantsWhite;
    _arrows->Clear();
    _overlays->Clear();
    return true;
}

void ChessBoardStatic::BeginGame(const ChessGameStateMessage& message) {
    EndPromotion();
    PutDown();
    _state.Moves.reset();
    _state.Game = {.SetupFen = SetupFenOf(message), .PlayedMoves = static_cast<int>(message.MoveHistory.size())};
    _points.BeginGame(_state.Game->PlayedMoves);
    if (!message.Fen.FenString.empty())
        SetBoard(message.Fen.FenString);
    else if (_pieces.All().empty())
        SetBoard(StartingFen);
}

bool ChessBoardStatic::TryPlayAddedMove(const ChessGameStateMessage& message) {
    const ChessMove& move = message.MoveHistory.back();
    // A promoted pawn already stands there as its successor, and on an earlier position the move would be another piece's.
    if (_state.Promoting || !_state.Game->IsShown || !ToDisplay(move.To).IsOnBoard()) return false;
    ChessPiece* piece = _pieces.At(ToDisplay(move.From));
    if (!piece) {
        ChessLog.Warning("Move made with no piece on origin (" + move.MoveName + ")");
        return false;
    }
    _state.Moves.reset();
    if (_state.Game->UserColor && piece->Color() != _state.Game->UserColor) _overlays->SetPreviousMoveSquare(ToDisplay(move.To));
    if (KingStateOf(message) != ChessKingState::Checkmate) ApplyPieceStates(message);  // a mate shows when the piece has arrived
    PerformMove(*piece, move);
    _state.HasWaiting = true;
    return true;
}

void ChessBoardStatic::TakeMoveList(const ChessGameStateMessage& message) {
    const BoardSquare from = message.SelectedPosition->Square();
    if (_state.Selected && _state.Selected->Piece->Square() != _coordinates.KmpToDisplay(from)) return;  // a late answer
    const auto targets = [from](const std::vector<ChessMove>& moves) {
        std::vector<BoardSquare> squares;
        for (const auto& move : moves)
            if (move.From.Square() == from) squares.push_back(move.To.Square());
        return squares;
    };
    _state.Moves = {from, targets(message.ValidMovesForSelectedPosition), targets(message.InvalidMovesForSelectedPosition)};
    if (_state.Selected && !_state.Attempt) ShowIndicators();
}

void ChessBoardStatic::IngestIllegalMove(const ChessIllegalMoveMessage& message) {
    if (!_state.Attempt) return ChessLog.Log("Illegal move with no attempt outstanding (" + message.Type + ")");
    HearRefusal(_clocks->Game() > _state.LastRefusal + ChessBoardState::DoubtSeconds);
}

// A move that the host has called legal, or not spoken of, gets the time to be played unless the refusal is a plain one.
void ChessBoardStatic::HearRefusal(bool isPlain) {
    auto& attempt = *_state.Attempt;
    const double now = _clocks->Game();
    const bool isListed = _state.Moves && _state.Moves->From == attempt.Move.From;
    const bool mayBePlayed = !isListed || std::ranges::find(_state.Moves->Legal, attempt.Move.To) != _state.Moves->Legal.end();
    attempt.EndTime = std::min(attempt.EndTime, isPlain || !mayBePlayed ? now : now + ChessBoardState::DoubtSeconds);
    attempt.IsRefused = true;
}

// As long as the host hasn't heard of a promotion, its pieces are those of before.
void ChessBoardStatic::SyncPieces(const ChessGameStateMessage& message) {
    if (_state.Promoting) return;
    const auto changes = _pieces.Compare(message);
    if (!changes.IsEmpty()) PutDown();
    _pieces.Apply(changes);
    if (changes.Glides.empty()) return;

    const CancelToken motion = BeginMotion();
    std::vector<BoardAnimationHandle> glides;
    Pieces pieces;
    for (const auto& [piece, squares] : changes.Glides) {
        piece->ClearSelectionPop();
        glides.push_back(piece->AnimateTapMove(squares.From, squares.To));
        pieces.push_back(piece);
    }
    Arrive(std::move(glides), std::move(pieces), motion).Forget();
}

void ChessBoardStatic::ShowIndicators() {
    _indicators->Show(
        *_state.Selected->Piece, [this](BoardSquare square) { return _pieces.At(square); },
        [this](BoardSquare from, BoardSquare to) { return GetMoveLegality(from, to); }, MoveTargetsVisible());
}

ChessMoveLegality ChessBoardStatic::GetMoveLegality(BoardSquare from, BoardSquare to) const {
    const auto& moves = _state.Moves;
    if (!moves || moves->From != _coordinates.DisplayToKmp(from)) return ChessMoveLegality::None;
    const auto has = [target = _coordinates.DisplayToKmp(to)](const std::vector<BoardSquare>& squares) {
        return std::ranges::find(squares, target) != squares.end();
    };
    return has(moves->Legal)     ? ChessMoveLegality::Legal
           : has(moves->Illegal) ? ChessMoveLegality::Illegal
                                 : ChessMoveLegality::None;
}

void ChessBoardStatic::ApplyPieceStates(const ChessGameStateMessage& message) {
    for (ChessPiece* piece : _pieces.All())
        if (auto* state = piece->StateController()) state->ApplyGameState(message);
    const auto state = KingStateOf(message).value_or(ChessKingState::None);
    if (std::exchange(_state.KingState, state) != state && state == ChessKingState::Checkmate) KingBoomed.Raise();
}

void ChessBoardStatic::IngestVectaUiState(const ChessVectaUiStateMessage& message) {
    _hasNews = true;
    if (!_motion) return ApplyVectaUiState(message);
    // Points belong to the move that is being played, unless a newer one waits already.
    const bool hasNewerMove = _state.Live && _state.Game && int(_state.Live->MoveHistory.size()) > _state.Game->PlayedMoves;
    if (_state.Game && !hasNewerMove) _points.PlayPointIndicators(message, _state.Game->PlayedMoves);
    _state.WaitingUiState = message;
}

void ChessBoardStatic::ApplyVectaUiState(const ChessVectaUiStateMessage& message) {
    if (message.VectaAssetData && message.VectaAssetData->ViewModelProperties) {
        const auto& texts = message.VectaAssetData->ViewModelProperties->StringProperties;
        const auto title = texts.find(std::string(ChessWire::PawnPromotionTextProperty));
        if (title != texts.end() && !title->second.empty()) _state.PromotionTitle = title->second;
    }
    UpdatePromotion(message.IsPromoting);

    std::vector<BoardSquare> hints;
    for (const auto& square : message.HighlightedSquares) hints.push_back(ToDisplay(square));
    _overlays->SetHintSquares(std::move(hints));
    const auto& previous = message.PreviousMoveCoordinates;
    const auto previousSquare = previous ? std::optional(ToDisplay(previous->To)) : std::nullopt;
    _overlays->SetPreviousMoveSquare(previousSquare);

    _points.Celebrate(message.PointsDifference, previousSquare ? _pieces.At(*previousSquare) : nullptr);
    _points.PlayPointIndicators(message, _state.Game ? _state.Game->PlayedMoves : 0);
}

void ChessBoardStatic::IngestArrows(const ChessArrowsMessage& message) {
    _hasNews = true;
    _arrows->SetArrows(message.Arrows);
    if (_hideMoveTargetsWithArrows && _state.Selected && !_state.Attempt) ShowIndicators();
}

bool ChessBoardStatic::MoveTargetsVisible() const { return !_hideMoveTargetsWithArrows || !_arrows->HasArrows(); }

void ChessBoardStatic::IngestAppearance(const ChessAppearanceMessage& message) {
    _hasNews = true;
    if (const auto surface = _surface.Lock()) surface->SetSideFrameVisible(message.HasRoundedCorners);
}
