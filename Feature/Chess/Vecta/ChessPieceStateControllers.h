// Turn what the host says of the kings into how they look.
#pragma once
#include "Activity/ChessWire.h"
#include "Animation/BoardAnimationHandle.h"
#include "Records/Members.h"
#include "Scene/Component.h"

class ChessPiece;
class KingStateAnimation;
struct ChessGameStateMessage;

class AbstractChessPieceStateController : public Component {
public:
    virtual void ApplyGameState(const ChessGameStateMessage& message) = 0;
    virtual void ResetState() = 0;

protected:
    ChessPiece& Piece() const { return *_piece; }
    // None unless the message speaks of this piece's color.
    ChessKingState Resolve(const ChessGameStateMessage& message) const;

private:
    Ref<ChessPiece> _piece;

public:
    using Serialised = Members<AbstractChessPieceStateController, &AbstractChessPieceStateController::_piece>;
};

// For kings that are moved by clips.
class KingChessPieceStateController final : public AbstractChessPieceStateController {
public:
    void ApplyGameState(const ChessGameStateMessage& message) override { SetState(Resolve(message)); }
    void ResetState() override;

    ChessKingState State() const { return _state; }
    BoardAnimationHandle SetState(ChessKingState state);

private:
    Ref<KingStateAnimation> _stateAnimation;
    ChessKingState _state = ChessKingState::None;

public:
    using Serialised = Extends<KingChessPieceStateController, AbstractChessPieceStateController,
                               &KingChessPieceStateController::_stateAnimation>;
};

// For kings whose widget knows how to look worried.
class VectaKingChessPieceStateController final : public AbstractChessPieceStateController {
public:
    void ApplyGameState(const ChessGameStateMessage& message) override;
    void ResetState() override;

public:
    using Serialised = Extends<VectaKingChessPieceStateController, AbstractChessPieceStateController>;
};
