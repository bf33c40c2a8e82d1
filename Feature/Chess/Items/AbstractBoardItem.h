// Base of everything that lies on the board: pieces and decorations. Items come from pools and go back there.
#pragma once
#include "Animation/BoardAnimationHandle.h"
#include "Animation/IBoardAnimation.h"
#include "Board/ChessBoardGrid.h"
#include "Common/IPooledComponent.h"
#include "Records/Members.h"
#include "Scene/Component.h"

class AbstractBoardAnimation;
class AbstractBoardItemAnimation;
class ChessBoardAnimationRegistry;
class SpriteRenderer;

class AbstractBoardItem;
struct IBoardItemPool {
    virtual ~IBoardItemPool() = default;
    virtual void ReleaseItem(AbstractBoardItem& item) = 0;
};

class AbstractBoardItem : public Component, public IPooledComponent {
public:
    bool IsSpawned() const { return _isSpawned; }
    BoardSquare Square() const { return _square; }
    bool IsOnLightSquare() const { return ChessBoardGrid::IsLightSquare(_square); }
    ChessBoardItemFactory* Factory() const { return _factory.Lock().get(); }
    SpriteRenderer* Renderer() const { return _renderer.Lock().get(); }  // none for pieces

    // Says where the item stands; moving it there is up to its animations.
    void SetSquare(BoardSquare square);
    virtual void SetSortingOrder(int order);

    // Back to the pool, with everything ended that moved it.
    void Despawn();

    BoardAnimationHandle PlayAnimation(IBoardAnimation& animation, const BoardAnimationContext& context) {
        return animation.Play(context);
    }
    void TerminateAll(AnimationTerminationMode mode);
    // Whether any but an ambient motion runs.
    bool IsAnimating() const;

    // For the factory and the animations.
    void Spawn(ChessBoardAnimationRegistry* registry, ChessBoardItemFactory& factory, IBoardItemPool& ownerPool);
    void Initialize(ChessBoardAnimationRegistry* registry, ChessBoardItemFactory& factory);
    void MarkSpawned() { _isSpawned = true; }
    void MarkDespawned() { _isSpawned = false; }
    IBoardItemPool* OwnerPool() const { return _ownerPool; }
    void RegisterRunningAnimation(AbstractBoardAnimation& animation);
    void UnregisterRunningAnimation(AbstractBoardAnimation& animation);

    void OnReturnToPool() override {}

protected:
    virtual void OnSquareSet(BoardSquare) {}

private:
    Ref<SpriteRenderer> _renderer;

    bool _isSpawned = false;
    std::vector<Ref<AbstractBoardAnimation>> _running;
    // Of the board, which outlives its items.
    ChessBoardAnimationRegistry* _registry = nullptr;
    IBoardItemPool* _ownerPool = nullptr;
    Ref<ChessBoardItemFactory> _factory;
    BoardSquare _square{0, 0};

public:
    using Serialised = Members<AbstractBoardItem, &AbstractBoardItem::_renderer>;
};
