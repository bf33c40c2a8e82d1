/*
 * Puts a piece on its square, orders it among its siblings and starts its motions. PlaceAt acts at
 * once, while the Animate methods pass a context to an authored animation and return its handle,
 * so those four fields must be set.
 */
#include "Items/BoardPiece.h"

#include "Animation/PieceAnimations.h"
#include "Board/ChessBoardSorting.h"
#include "Items/ChessBoardItemFactory.h"

float BoardPiece::VisualScale() const {
    const auto visual = _visual.Lock();
    // Multiplies both scales: 1.2 for the piece and 1.5 for its visual give 1.8.
    return GetTransform().LocalScale().x * (visual ? visual->GetTransform().LocalScale().x : 1);
}

void BoardPiece::PlaceAt(BoardSquare square) {
    SetSquare(square);
    GetTransform().SetPosition(ChessBoardGrid::SquareToWorld(square));
    GetTransform().SetLocalScale({_baseScale, _baseScale, 1});
    ClearSelectionPop();
}

void BoardPiece::ClearSelectionPop() {
    // Cancelled first, so that the animation can't change the scale again after the reset.
    if (const auto animation = _selectAnimation.Lock()) animation->Cancel();
    if (const auto visual = _visual.Lock()) visual->GetTransform().SetLocalScale(Vector3(1));
}

void BoardPiece::SetSortingOrder(int order) {
    // Only orders above the selected one go to the drag layer. The selected order itself just
    // brings the piece to the front, as the next line includes it.
    if (auto* factory = Factory()) factory->Pieces().SetDragLayer(*this, order > ChessBoardSorting::SelectedPieceSortingOrder);
    const bool isInFront = order >= ChessBoardSorting::SelectedPieceSortingOrder;
    const auto* parent = Object().Parent();
    // Among 5 children the front is index 4; otherwise, or without a parent, it is 0.
    Object().SetSiblingIndex(isInFront && parent ? static_cast<int>(parent->Children().size()) - 1 : 0);
}

BoardAnimationHandle BoardPiece::AnimateSelect() { return _selectAnimation->Play({*this, Square()}, true); }
BoardAnimationHandle BoardPiece::AnimateDeselect() { return _selectAnimation->Play({*this, Square()}, false); }
BoardAnimationHandle BoardPiece::AnimateTapMove(BoardSquare from, BoardSquare to) {
    // The context takes the destination before the origin, the reverse of the parameters.
    return _tapMoveAnimation->Play({*this, to, from});
}
BoardAnimationHandle BoardPiece::AnimateDragMove(BoardSquare to) { return _tapMoveAnimation->Play({*this, to}); }
BoardAnimationHandle BoardPiece::AnimateShakeBack(BoardSquare home, BoardSquare refused) {
    return _shakeBackAnimation->Play({*this, home, refused});
}
BoardAnimationHandle BoardPiece::AnimatePromotion(BoardSquare square) { return _promotionAnimation->Play({*this, square}); }
