// The motions of pieces: picked up, moved, refused, promoted, in check.
#pragma once
#include "Activity/ChessWire.h"
#include "Animation/AbstractBoardTweenAnimation.h"

class Animator;
class BoardPiece;

// Glides to another square, from the middle of its own or from where the learner dropped it.
class PieceTapMoveAnimation final : public AbstractBoardTweenAnimation {
public:
    BoardAnimationHandle Play(const BoardAnimationContext& context) override;

protected:
    void OnEnd() override;

private:
    Task<> Glide(BoardAnimationHandle run, Vector3 start);

    float _glideDuration = 0.07f;
    Ease _glideEase = Ease::OutCirc;
    Vector3 _destination{0};
    float _baseScale = 1;

public:
    using Serialised = Extends<PieceTapMoveAnimation, AbstractBoardItemAnimation, &PieceTapMoveAnimation::_glideDuration,
                               &PieceTapMoveAnimation::_glideEase>;
};

// A refused move: towards the square, a shake of the head, and home.
class PieceShakeBackAnimation final : public AbstractBoardTweenAnimation {
public:
    // The context's "from" is the refused square.
    BoardAnimationHandle Play(const BoardAnimationContext& context) override;

protected:
    void OnEnd() override;

private:
    float _refuseGlideDistance = 1;  // 1 is all the way to the square
    float _refuseGlide = 0.08f;
    Ease _refuseEase = Ease::OutQuart;
    float _returnGlide = 0.12f;
    Ease _returnEase = Ease::OutElastic;
    Vector3 _originPosition{0};
    float _baseScale = 1;

public:
    using Serialised =
        Extends<PieceShakeBackAnimation, AbstractBoardItemAnimation, &PieceShakeBackAnimation::_refuseGlideDistance,
                &PieceShakeBackAnimation::_refuseGlide, &PieceShakeBackAnimation::_refuseEase,
                &PieceShakeBackAnimation::_returnGlide, &PieceShakeBackAnimation::_returnEase>;
};

// Pops up when it is selected, and settles when it no longer is.
class PieceSelectAnimation final : public AbstractBoardItemAnimation {
public:
    BoardAnimationHandle Play(const BoardAnimationContext& context) override { return Play(context, true); }
    BoardAnimationHandle Play(const BoardAnimationContext& context, bool selected);

protected:
    void OnCancel() override { StopClip(); }
    void OnComplete() override { CompleteClip(); }

private:
    Asset<AnimationClip> _selectClip, _deselectClip;

public:
    using Serialised = Extends<PieceSelectAnimation, AbstractBoardItemAnimation, &PieceSelectAnimation::_selectClip,
                               &PieceSelectAnimation::_deselectClip>;
};

// The pawn jumps, and lands as its successor; the piece's widget draws that.
class PiecePromotionAnimation final : public AbstractBoardItemAnimation {
public:
    BoardAnimationHandle Play(const BoardAnimationContext& context) override;

protected:
    void OnCancel() override { End(); }
    void OnComplete() override { End(); }

private:
    void End();

    float _duration = 1;
    Tween _motion;

public:
    using Serialised = Extends<PiecePromotionAnimation, AbstractBoardItemAnimation, &PiecePromotionAnimation::_duration>;
};

// Loops while a king is in check or mated. Ends by itself only on the way back to rest.
class KingStateAnimation final : public AbstractBoardItemAnimation {
public:
    bool IsAmbient() const override { return true; }
    BoardAnimationHandle Play(const BoardAnimationContext& context) override { return Play(context, ChessKingState::None); }
    BoardAnimationHandle Play(const BoardAnimationContext& context, ChessKingState state);
    void ResetToNone();

protected:
    void OnCancel() override {}
    void OnComplete() override;

private:
    const std::string& StateName() const;
    Task<> FinishAtRest(BoardAnimationHandle run);

    Ref<Animator> _stateAnimator;
    std::string _stateParameter = "State";
    std::string _restState = "None", _checkState = "CheckLoop", _checkmateState = "MateLoop";
    ChessKingState _target = ChessKingState::None;

public:
    using Serialised = Extends<KingStateAnimation, AbstractBoardItemAnimation, &KingStateAnimation::_stateAnimator,
                               &KingStateAnimation::_stateParameter, &KingStateAnimation::_restState,
                               &KingStateAnimation::_checkState, &KingStateAnimation::_checkmateState>;
};

// King and rook move as one. Takes the king first, then the rook.
class BoardCastlingAnimation final : public AbstractBoardMultiItemAnimation {
public:
    BoardAnimationHandle Play(const BoardMultiAnimationContext& context, bool kingWasDragged);

protected:
    void OnCancel() override;
    void OnComplete() override;

private:
    Task<> Watch(BoardAnimationHandle run);

    BoardAnimationHandle _kingHandle, _rookHandle;
};
