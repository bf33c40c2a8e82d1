/*
 * Takes pieces, decorations and arrows from their pools and readies them for the board. Spawning
 * finds the pool, gets an item, hangs it under its container, clears what an earlier use may have
 * left, and hands it the animation registry, the factory and the pool it must return to. Pieces
 * come back through Despawn here, which undoes their state before the release, while decorations
 * are told to despawn themselves. The Play methods build on Spawn and start an animation on the
 * result. The main factory must have its registry before the first spawn, since it is read at that
 * moment.
 */
#include "Items/ChessBoardItemFactory.h"

#include "Activity/ChessLog.h"
#include "Board/BoardArrowView.h"
#include "Board/ChessBoardSorting.h"
#include "Common/Errors.h"
#include "Items/BoardPools.h"
#include "Items/CaptureFeedbackDecoration.h"
#include "Records/EnumNames.h"
#include "Vecta/ChessPieceStateControllers.h"

ChessPiece* ChessBoardItemFactoryPieces::SpawnPiece(ChessPieceColor color, ChessPieceType type, BoardSquare square) {
    // Six types per color, in the order of the enums: type 4 of the color with value 1 is at 4 + 6
    // * 1 = 10.
    const auto index = static_cast<std::size_t>(type) + 6 * static_cast<std::size_t>(color);
    // A list that is too short and an entry that is empty both end as a null pool, so one check
    // covers both.
    const auto pool = index < _piecePools.size() ? _piecePools[index].Lock() : nullptr;
    if (!pool) {
        ChessLog.Error("ChessBoardItemFactory: no piece pool wired for " + std::string(EnumName(color)) + " " +
                       std::string(EnumName(type)));
        return nullptr;
    }
    const auto factory = _factory.Lock();
    ChessPiece& piece = pool->Get();
    piece.Object().SetParent(_container.Lock().get(), Keep::LocalPose);
    // A pooled piece may come back turned, so its rotation is cleared here as well as in Despawn.
    piece.GetTransform().SetLocalRotation(NoRotation);
    piece.Spawn(factory->Registry(), *factory, *pool);
    piece.PlaceAt(square);
    piece.SetSortingOrder(ChessBoardSorting::RestingPieceSortingOrder);
    return &piece;
}

void ChessBoardItemFactoryPieces::Despawn(ChessPiece& piece) {
    // Makes a second call for the same piece harmless: it must not be released to its pool twice.
    if (!piece.IsSpawned()) return;
    // Marked before the animations are cancelled, so that whatever the cancelling sets off meets a
    // piece that is already despawned.
    piece.MarkDespawned();
    piece.TerminateAll(AnimationTerminationMode::Cancel);
    piece.GetTransform().SetLocalRotation(NoRotation);
    // Pieces without a state controller skip this.
    if (auto* state = piece.StateController()) state->ResetState();
    piece.SetSortingOrder(ChessBoardSorting::RestingPieceSortingOrder);
    // The pool is the one passed to Spawn. The piece goes back last, once it is reset, because the
    // pool may hand it out again.
    if (!piece.OwnerPool()) throw InvalidOperation("Spawned pieces must have an owner pool");
    piece.OwnerPool()->ReleaseItem(piece);
}

void ChessBoardItemFactoryPieces::SetDragLayer(BoardPiece& piece, bool dragged) {
    // Without a container for dragged pieces, a dragged piece stays in the common one.
    const auto container = dragged && _draggedContainer ? _draggedContainer.Lock() : _container.Lock();
    // A piece that is already in the right container is left alone, so repeated calls during a
    // drag don't reparent it.
    if (container && piece.Object().Parent() != container.get()) piece.Object().SetParent(container.get());
}

// Has no default case, so a compiler can warn when a new type is left out. A value outside the
// enum reaches the throw.
const BoardDecorationPoolRecord& ChessBoardItemFactoryDecorations::PoolOf(DecorationType type) const {
    switch (type) {
        case DecorationType::MoveDot:
            return _moveDot;
        case DecorationType::IllegalMoveDot:
            return _illegalMoveDotPool;
        case DecorationType::OriginRing:
            return _originRingPool;
        case DecorationType::CaptureOverlay:
            return _captureOverlayPool;
        case DecorationType::Celebration:
            return _celebrationPool;
        case DecorationType::OpponentCaptures:
            return _opponentCapturesPool;
        case DecorationType::HintOverlay:
            return _hintOverlayPool;
        case DecorationType::PreviousMoveOverlay:
            return _previousMoveOverlayPool;
    }
    throw std::out_of_range("type");
}

BoardDecoration& ChessBoardItemFactoryDecorations::Spawn(DecorationType type, BoardSquare square) {
    const auto& [poolOfType, container] = PoolOf(type);
    // Overlays and indicators have different sorting orders, and these three types count as
    // overlays.
    const bool isOverlay = type == DecorationType::HintOverlay || type == DecorationType::PreviousMoveOverlay ||
                           type == DecorationType::CaptureOverlay;
    const auto pool = poolOfType.Lock();
    // Throws where SpawnPiece logs and returns null: the result is a reference, so there is no way
    // to return nothing.
    if (!pool) throw InvalidOperation("No pool wired for " + std::string(EnumName(type)));
    const auto factory = _factory.Lock();
    BoardDecoration& decoration = pool->Get();
    decoration.Object().SetParent(container.Lock().get(), Keep::LocalPose);
    decoration.GetTransform().SetPosition(ChessBoardGrid::SquareToWorld(square));
    // Clears what the last use left, such as the points of a capture. Whatever is specific to the
    // new use must be set after this.
    decoration.ResetForSpawn();
    decoration.Spawn(factory->Registry(), *factory, *pool);
    decoration.SetSortingOrder(isOverlay ? ChessBoardSorting::OverlaySortingOrder : ChessBoardSorting::IndicatorSortingOrder);
    decoration.SetSquare(square);
    return decoration;
}

BoardArrowDecoration& ChessBoardItemFactoryDecorations::SpawnArrow() {
    const auto pool = _arrowPool.Lock();
    if (!pool) throw InvalidOperation("No pool wired for arrows");
    const auto factory = _factory.Lock();
    BoardArrowDecoration& arrow = pool->Get();
    arrow.Object().SetParent(_arrowContainer.Lock().get(), Keep::LocalPose);
    // An arrow belongs to no single square, so it starts at the origin instead of at a square's
    // position.
    arrow.GetTransform().SetPosition(Vector3(0));
    arrow.ResetForSpawn();
    arrow.Spawn(factory->Registry(), *factory, *pool);
    arrow.View().SetSortingOrder(ChessBoardSorting::ArrowSortingOrder);
    // Starts fully drawn. A caller that wants the arrow to grow must lower the progress itself.
    arrow.View().SetProgress(1);
    return arrow;
}

BoardAnimationHandle ChessBoardItemFactoryDecorations::Play(DecorationType type, const BoardAnimationContext& context) {
    return Play(Spawn(type, context), context);
}

BoardAnimationHandle ChessBoardItemFactoryDecorations::Play(BoardDecoration& decoration, const BoardAnimationContext& context) {
    return decoration.PlayAnimation(context);
}

BoardAnimationHandle ChessBoardItemFactoryDecorations::Play(DecorationType type, BoardSquare square) {
    BoardDecoration& decoration = Spawn(type, square);
    // Here the context names the new decoration as its own item, unlike the overload that passes
    // on a given context.
    return Play(decoration, {decoration, square});
}

void ChessBoardItemFactoryDecorations::Despawn(const Ref<BoardDecoration>& decoration) {
    // The reference may outlive its decoration, hence the lock.
    if (const auto present = decoration.Lock()) present->Despawn();
}

BoardAnimationHandle ChessBoardItemFactoryDecorations::PlayCaptureFeedback(DecorationType type, BoardSquare square,
                                                                           const std::string& pointsText) {
    BoardDecoration& decoration = Spawn(type, square);
    // The pools hand out BoardDecoration, so the concrete type depends on the template wired for
    // this decoration type.
    auto* feedback = dynamic_cast<CaptureFeedbackDecoration*>(&decoration);
    if (!feedback) throw InvalidOperation(std::string(EnumName(type)) + " is not a capture feedback decoration");
    // Must follow Spawn, whose ResetForSpawn empties the text, and precede the animation, so that
    // the burst starts with its points.
    feedback->SetPoints(pointsText);
    return feedback->PlayAnimation({*feedback, square});
}
