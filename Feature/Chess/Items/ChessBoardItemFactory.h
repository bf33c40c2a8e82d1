// The only place where board items are spawned.
#pragma once
#include "Activity/ChessWire.h"
#include "Animation/BoardAnimationContext.h"
#include "Animation/BoardAnimationHandle.h"
#include "Records/Members.h"
#include "Scene/Component.h"
#include "Scene/SceneObject.h"

class BoardArrowDecoration;
class BoardArrowPool;
class BoardDecoration;
class BoardDecorationPool;
class BoardPiece;
class ChessBoardAnimationRegistry;
class ChessPiece;
class ChessPiecePool;

// Each value has its own pool record in ChessBoardItemFactoryDecorations. A new value needs a
// record, an entry in Serialised and a case in PoolOf.
enum class DecorationType {
    MoveDot,
    IllegalMoveDot,
    OriginRing,
    CaptureOverlay,
    Celebration,
    OpponentCaptures,
    HintOverlay,
    PreviousMoveOverlay,
};

// Spawns and despawns pieces and moves them between the resting and the dragged container.
class ChessBoardItemFactoryPieces final : public Component {
public:
    // Nothing, with an error in the log, when the board has no such pieces.
    ChessPiece* SpawnPiece(ChessPieceColor color, ChessPieceType type, BoardSquare square);
    // Resets the piece and returns it to its pool. Does nothing for a piece that isn't spawned,
    // and throws if a spawned one has no owner pool.
    void Despawn(ChessPiece& piece);
    // Changes the parent only. The sorting order is left to the caller.
    void SetDragLayer(BoardPiece& piece, bool dragged);

private:
    // The way to the animation registry, which is read anew at each spawn.
    Ref<ChessBoardItemFactory> _factory;
    // Twelve entries cover both colors. A missing or empty one makes SpawnPiece return null for
    // that piece.
    std::vector<Ref<ChessPiecePool>> _piecePools;  // white ones by type, then black ones
    // The second one is optional: dragged pieces use the first when it is absent.
    Ref<SceneObject> _container, _draggedContainer;

public:
    using Serialised =
        Members<ChessBoardItemFactoryPieces, &ChessBoardItemFactoryPieces::_factory, &ChessBoardItemFactoryPieces::_piecePools,
                &ChessBoardItemFactoryPieces::_container, &ChessBoardItemFactoryPieces::_draggedContainer>;
};

// Where decorations of one type come from, and the object they are hung under.
struct BoardDecorationPoolRecord {
    Ref<BoardDecorationPool> Pool;
    Ref<SceneObject> Container;
};

// Spawns decorations and arrows and starts their animations. A pool that isn't wired is an error
// here and throws.
class ChessBoardItemFactoryDecorations final : public Component {
public:
    // Returns a decoration that is placed on the square, reset and sorted, but not yet animated.
    BoardDecoration& Spawn(DecorationType type, BoardSquare square);
    // Takes just the square from the context; its item is ignored.
    BoardDecoration& Spawn(DecorationType type, const BoardAnimationContext& context) { return Spawn(type, context.Square); }
    // Returns an arrow at the origin with full progress; its ends are still to be set by the
    // caller.
    BoardArrowDecoration& SpawnArrow();
    void Despawn(const Ref<BoardDecoration>& decoration);  // nothing for an absent one

    // With the context as it is, whose item may be another one, such as the piece that is celebrated.
    BoardAnimationHandle Play(DecorationType type, const BoardAnimationContext& context);
    // For a decoration that is already spawned; takes nothing from a pool.
    BoardAnimationHandle Play(BoardDecoration& decoration, const BoardAnimationContext& context);
    BoardAnimationHandle Play(DecorationType type, BoardSquare square);
    // The pool of this type must yield a CaptureFeedbackDecoration, otherwise this throws.
    BoardAnimationHandle PlayCaptureFeedback(DecorationType type, BoardSquare square, const std::string& pointsText);

private:
    // Throws std::out_of_range for a value outside the enum. The record's pool may still be empty,
    // which Spawn checks.
    const BoardDecorationPoolRecord& PoolOf(DecorationType type) const;

    Ref<ChessBoardItemFactory> _factory;
    BoardDecorationPoolRecord _moveDot, _illegalMoveDotPool, _originRingPool, _captureOverlayPool, _celebrationPool,
        _opponentCapturesPool, _hintOverlayPool, _previousMoveOverlayPool;
    // Arrows have a pool and a container of their own because they aren't a DecorationType and so
    // have no record.
    Ref<BoardArrowPool> _arrowPool;
    Ref<SceneObject> _arrowContainer;

public:
    using Serialised =
        Members<ChessBoardItemFactoryDecorations, &ChessBoardItemFactoryDecorations::_factory,
                &ChessBoardItemFactoryDecorations::_moveDot, &ChessBoardItemFactoryDecorations::_illegalMoveDotPool,
                &ChessBoardItemFactoryDecorations::_originRingPool, &ChessBoardItemFactoryDecorations::_captureOverlayPool,
                &ChessBoardItemFactoryDecorations::_celebrationPool, &ChessBoardItemFactoryDecorations::_opponentCapturesPool,
                &ChessBoardItemFactoryDecorations::_hintOverlayPool, &ChessBoardItemFactoryDecorations::_previousMoveOverlayPool,
                &ChessBoardItemFactoryDecorations::_arrowPool, &ChessBoardItemFactoryDecorations::_arrowContainer>;
};

// Joins the two halves of the factory and holds the registry that both hand to the items they
// spawn.
class ChessBoardItemFactory final : public Component {
public:
    // Call before spawning: until then Registry returns null, and that null would be passed to the
    // items. The registry isn't owned and must outlive its use here.
    void Initialize(ChessBoardAnimationRegistry& registry) { _registry = &registry; }
    ChessBoardAnimationRegistry* Registry() const { return _registry; }
    // Dereferences without a check, so the component must be wired. The same holds for
    // Decorations.
    ChessBoardItemFactoryPieces& Pieces() const { return *_pieces; }
    ChessBoardItemFactoryDecorations& Decorations() const { return *_decorations; }

private:
    // Set at run time by Initialize, so it isn't among the serialised members.
    ChessBoardAnimationRegistry* _registry = nullptr;  // of the board that owns this factory
    Ref<ChessBoardItemFactoryPieces> _pieces;
    Ref<ChessBoardItemFactoryDecorations> _decorations;

public:
    using Serialised = Members<ChessBoardItemFactory, &ChessBoardItemFactory::_pieces, &ChessBoardItemFactory::_decorations>;
};
