// What the host says: applied now, kept until the running animation has ended, or only remembered.
#include "Board/ChessBoardStatic.h"

#include "Activity/ChessLog.h"
#include "Board/ChessBoardArrows.h"
#include "Board/ChessBoardSurface.h"
#include "Board/ChessSquareOverlays.h"
#include "Items/ChessPiece.h"
#include "Vecta/ChessPieceStateControllers.h"

#include <algorithm>

namespace {

BoardMove SquaresOf(const ChessMove& move) { return {{move.From.Row, move.From.Col}, {move.To.Row, move.To.Col}}; }

std::set<BoardMove> ToMoveSet(const std::vector<ChessMove>& moves) {
    std::set<BoardMove> set;
    for (const auto& move : moves) set.insert(SquaresOf(move));
    return set;
}

std::optional<ChessKingState> KingStateOf(const ChessGameStateMessage& message) {
    const auto& king = message.KingColorAndSpecialState;
    return king ? ChessWire::TryParseKingState(king->SpecialState) : std::nullopt;
}

}  // namespace

void ChessBoardStatic::IngestGameState(const ChessGameStateMessage& message) {
    _liveGameState = message;
    if (_browsingHistory) return;
    if (_animating)
        _pendingGameState = PendingState{message};
    else
        ApplyGameState(message);
}

void ChessBoardStatic::ApplyGameState(const ChessGameStateMessage& message) {
    const auto setupFen = message.SetupModel ? message.SetupModel->FenNotation : std::nullopt;
    const int length = static_cast<int>(message.MoveHistory.size());
    const bool wasTurned = ApplyTurnAndOrientation(message);

    if (wasTurned || !_hasGame || setupFen != _lastSetupFen) {
        BeginGame(message, setupFen);
    } else if (length == _playedMoveCount) {
        if (_moveAttemptPending) _attemptRefusalArmed = true;  // the host has answered and added no move
    } else {
        const int before = std::exchange(_playedMoveCount, length);
        if (length == before + 1 && TryPlayAddedMove(message, message.MoveHistory.back()))
            return;  // the rest follows the animation
        if (length < before) ResetPointIndicators();
        ForgetAttempt();
    }
    ApplySelectionAndPosition(message);
}

bool ChessBoardStatic::ApplyTurnAndOrientation(const ChessGameStateMessage& message) {
    _userColor = ChessWire::TryParseColor(message.UserColor);
    _currentPlayer = ChessWire::TryParseColor(message.CurrentPlayer);
    const bool wantsWhite = _userColor == ChessPieceColor::White;
    if (!_userColor || wantsWhite == _coordinates.WhiteAtBottom) return false;
    _coordinates.WhiteAtBottom = wantsWhite;
    _arrows->Clear();
    _overlays->Clear();
    return true;
}

void ChessBoardStatic::BeginGame(const ChessGameStateMessage& message, const std::optional<std::string>& setupFen) {
    _lastSetupFen = setupFen;
    _hasGame = true;
    _playedMoveCount = static_cast<int>(message.MoveHistory.size());
    _adoptNextPointsTrigger = true;
    _visualizedPromotion.reset();
    _promotionSquare.reset();
    _piecesById.clear();
    ResetPointIndicators();
    ForgetAttempt();
    if (!message.Fen.FenString.empty()) SetBoard(message.Fen.FenString);
}

bool ChessBoardStatic::TryPlayAddedMove(const ChessGameStateMessage& message, const ChessMove& move) {
    const BoardMove squares = SquaresOf(move);
    const bool wasAttempted = _moveAttemptPending && _lastAttempt == squares;
    ForgetAttempt();
    if (_visualizedPromotion == squares) {
        _visualizedPromotion.reset();  // the pawn already stands there as its successor
        return false;
    }
    if (_showsEarlierPosition) return false;
    const BoardSquare from = _coordinates.KmpToDisplay(squares.From);
    ChessPiece* piece = PieceAt(from);
    if (!piece) {
        ChessLog.Warning("Move made with no piece on origin (" + move.MoveName + ")");
        return false;
    }
    if (!squares.To.IsOnBoard()) return false;
    const bool wasDragged = wasAttempted && _state == InteractionState::Dragging && piece == _selectedPiece;
    _origin = from;
    _pendingGameState = PendingState{message, false, true};
    if (_userColor && piece->Color() != *_userColor) _overlays->SetPreviousMoveSquare(ToDisplay(move.To));
    if (KingStateOf(message) != ChessKingState::Checkmate) ApplyPieceStates(message);  // a mate shows when the piece has arrived
    PerformMove(*piece, move, wasDragged);
    return true;
}

void ChessBoardStatic::ApplySelectionAndPosition(const ChessGameStateMessage& message) {
    _showsEarlierPosition = false;
    if (_state == InteractionState::Selected && !IsLearnersMove() && _selectedPiece) {
        _indicators->Clear();
        _selectedPiece->AnimateDeselect();
        DropSelection();
    }
    _legalMoves.reset();
    _illegalMoves.clear();
    if (message.SelectedPosition) {
        _legalMoves = ToMoveSet(message.ValidMovesForSelectedPosition);
        _illegalMoves = ToMoveSet(message.InvalidMovesForSelectedPosition);
    }
    SyncPieces(message);
    if (IsDropStranded()) {
        _indicators->Clear();
        _selectedPiece->ClearSelectionPop();
        LetGo();
        SyncPieces(message);  // which left the pieces alone while one was dragged
    }
    if (message.SelectedPosition && _selectedPiece && _selectedPiece->Square() == ToDisplay(*message.SelectedPosition))
        ShowIndicators();
    ApplyPieceStates(message);
}

// A piece lies where it was dropped, and nothing is left that would take it from there.
bool ChessBoardStatic::IsDropStranded() const {
    return _state == InteractionState::Dragging && _selectedPiece && !_isHeld && !_moveAttemptPending && !_animating &&
           !_promotionPending;
}

void ChessBoardStatic::ShowIndicators() {
    _indicators->Show(
        *_selectedPiece, [this](BoardSquare square) { return PieceAt(square); },
        [this](BoardSquare from, BoardSquare to) { return GetMoveLegality(from, to); }, MoveTargetsVisible());
}

ChessMoveLegality ChessBoardStatic::GetMoveLegality(BoardSquare from, BoardSquare to) const {
    if (!_legalMoves) return ChessMoveLegality::None;
    const BoardMove move{_coordinates.DisplayToKmp(from), _coordinates.DisplayToKmp(to)};
    if (_legalMoves->contains(move)) return ChessMoveLegality::Legal;
    return _illegalMoves.contains(move) ? ChessMoveLegality::Illegal : ChessMoveLegality::None;
}

void ChessBoardStatic::ApplyPieceStates(const ChessGameStateMessage& message) {
    for (ChessPiece* piece : _active)
        if (auto* state = piece->StateController()) state->ApplyGameState(message);
    _checkmated = KingStateOf(message) == ChessKingState::Checkmate;
    ReportKingState(message);
}

void ChessBoardStatic::ReportKingState(const ChessGameStateMessage& message) {
    const auto state = KingStateOf(message).value_or(ChessKingState::None);
    if (std::exchange(_reportedKingState, state) != state && state == ChessKingState::Checkmate) KingBoomed.Raise();
}

void ChessBoardStatic::IngestMoveHistoryNavigationState(const ChessMoveHistoryNavigationStateMessage& message) {
    if (message.HistoryPosition) {
        _browsingHistory = true;
        if (_animating)
            _pendingGameState = PendingState{message.DisplayedGameState, true};
        else
            ApplyPosition(message.DisplayedGameState);
        return;
    }
    if (!std::exchange(_browsingHistory, false) || !_liveGameState) return;
    // What was played meanwhile isn't played again.
    _playedMoveCount = static_cast<int>(_liveGameState->MoveHistory.size());
    if (_animating)
        _pendingGameState = PendingState{*_liveGameState};
    else
        ApplyGameState(ChessGameStateMessage(*_liveGameState));
}

void ChessBoardStatic::ApplyPosition(const ChessGameStateMessage& message) {
    _showsEarlierPosition = true;
    _indicators->Clear();
    if (ApplyTurnAndOrientation(message) && !message.Fen.FenString.empty()) SetBoard(message.Fen.FenString);
    _legalMoves.reset();
    _illegalMoves.clear();
    SyncPieces(message);
    ApplyPieceStates(message);
}

void ChessBoardStatic::IngestVectaUiState(const ChessVectaUiStateMessage& message) {
    if (!_animating) return ApplyVectaUiState(message);
    // Points belong to the move that is being played, unless a newer state waits already.
    if (!_pendingGameState || _pendingGameState->PlayingOut) PlayPointIndicators(message);
    _pendingVectaUiState = message;
}

void ChessBoardStatic::ApplyVectaUiState(const ChessVectaUiStateMessage& message) {
    if (message.VectaAssetData && message.VectaAssetData->ViewModelProperties) {
        const auto& texts = message.VectaAssetData->ViewModelProperties->StringProperties;
        const auto title = texts.find(std::string(ChessWire::PawnPromotionTextProperty));
        if (title != texts.end() && !title->second.empty()) _promotionTitle = title->second;
    }
    UpdatePromotion(message.IsPromoting);

    std::vector<BoardSquare> hints;
    for (const auto& square : message.HighlightedSquares) hints.push_back(ToDisplay(square));
    _overlays->SetHintSquares(std::move(hints));
    const auto& previous = message.PreviousMoveCoordinates;
    _overlays->SetPreviousMoveSquare(previous ? std::optional(ToDisplay(previous->To)) : std::nullopt);

    PlayPointsFeedback(message);
    PlayPointIndicators(message);
}

void ChessBoardStatic::ApplyPendingHostUpdates() {
    if (const auto pending = std::exchange(_pendingGameState, std::nullopt))
        pending->PositionOnly ? ApplyPosition(pending->GameState) : ApplyGameState(pending->GameState);
    if (const auto pending = std::exchange(_pendingVectaUiState, std::nullopt)) ApplyVectaUiState(*pending);
}

void ChessBoardStatic::IngestArrows(const ChessArrowsMessage& message) {
    _arrows->SetArrows(message.Arrows);
    if (_hideMoveTargetsWithArrows && _selectedPiece && !_animating) ShowIndicators();
}

bool ChessBoardStatic::MoveTargetsVisible() const { return !_hideMoveTargetsWithArrows || !_arrows->HasArrows(); }

void ChessBoardStatic::IngestAppearance(const ChessAppearanceMessage& message) {
    if (const auto surface = _surface.Lock()) surface->SetSideFrameVisible(message.HasRoundedCorners);
}
