// An item that stands on squares and can be picked up: where it is, how large, and the motions that it knows.
#pragma once
#include "Items/AbstractBoardItem.h"
#include "Scene/SceneObject.h"

class PiecePromotionAnimation;
class PieceSelectAnimation;
class PieceShakeBackAnimation;
class PieceTapMoveAnimation;

class BoardPiece : public AbstractBoardItem {
public:
    float BaseScale() const { return _baseScale; }
    float VisualScale() const;
    float VisualHeight() const { return VisualScale(); }

    void SetGroundPosition(const Vector3& world) { GetTransform().SetPosition(world); }
    void PlaceAt(BoardSquare square);
    void ClearSelectionPop();
    // Pieces are drawn in the order of their siblings; dragged ones lie on a layer of their own.
    void SetSortingOrder(int order) override;

    BoardAnimationHandle AnimateSelect();
    BoardAnimationHandle AnimateDeselect();
    // From the middle of a square, wherever the piece is.
    BoardAnimationHandle AnimateTapMove(BoardSquare from, BoardSquare to);
    // From where the learner let go of it.
    BoardAnimationHandle AnimateDragMove(BoardSquare to);
    // Towards the refused square, if there is one, and home again.
    BoardAnimationHandle AnimateShakeBack(BoardSquare home, BoardSquare refused);
    BoardAnimationHandle AnimatePromotion(BoardSquare square);

private:
    Ref<SceneObject> _visual;
    float _baseScale = 1;
    Ref<PieceSelectAnimation> _selectAnimation;
    Ref<PieceTapMoveAnimation> _tapMoveAnimation;
    Ref<PieceShakeBackAnimation> _shakeBackAnimation;
    Ref<PiecePromotionAnimation> _promotionAnimation;

public:
    using Serialised =
        Extends<BoardPiece, AbstractBoardItem, &BoardPiece::_visual, &BoardPiece::_baseScale, &BoardPiece::_selectAnimation,
                &BoardPiece::_tapMoveAnimation, &BoardPiece::_shakeBackAnimation, &BoardPiece::_promotionAnimation>;
};
