/*
 * Turns a game state message into the look of one king, either by playing an animation or by
 * writing to the piece's widget. Both ways go through Resolve, so a message about the other color,
 * or about no king, puts this one back to None.
 */
#include "Vecta/ChessPieceStateControllers.h"

#include "Activity/ChessMessages.h"
#include "Animation/PieceAnimations.h"
#include "Items/ChessPiece.h"
#include "Vecta/ChessPieceVectaController.h"

ChessKingState AbstractChessPieceStateController::Resolve(const ChessGameStateMessage& message) const {
    const auto& king = message.KingColorAndSpecialState;
    if (!king || ChessWire::TryParseColor(king->Color) != Piece().Color()) return ChessKingState::None;
    // A state word that can't be parsed counts as None.
    return ChessWire::TryParseKingState(king->SpecialState).value_or(ChessKingState::None);
}

BoardAnimationHandle KingChessPieceStateController::SetState(ChessKingState state) {
    const auto animation = _stateAnimation.Lock();
    if (!animation) return {};
    // A repeated None does nothing, and neither does a repeated Check while its animation runs.
    // Once that has ended, the same Check plays again.
    if (state == _state && (state == ChessKingState::None || animation->IsRunning())) return {};
    _state = state;
    return animation->Play({Piece(), Piece().Square()}, state);
}

void KingChessPieceStateController::ResetState() {
    _state = ChessKingState::None;
    if (const auto animation = _stateAnimation.Lock()) animation->ResetToNone();
}

void VectaKingChessPieceStateController::ApplyGameState(const ChessGameStateMessage& message) {
    if (auto* widget = Piece().VectaController()) widget->SetKingState(Resolve(message));
}

void VectaKingChessPieceStateController::ResetState() {
    if (auto* widget = Piece().VectaController()) widget->SetKingState(ChessKingState::None);
}
