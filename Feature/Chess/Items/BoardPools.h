// Pools of board items, each with its template.
#pragma once
#include "Assets/Asset.h"
#include "Common/AbstractPool.h"
#include "Items/BoardArrowDecoration.h"
#include "Items/BoardDecoration.h"
#include "Items/ChessPiece.h"

// Shared base of the board pools. It joins the typed pool, which hands out T, with IBoardItemPool,
// through which an item is given back as a plain AbstractBoardItem.
template <std::derived_from<AbstractBoardItem> T>
class AbstractBoardPool : public AbstractPool<T>, public IBoardItemPool {
public:
    // The cast picks the Release of IComponentPool, which takes the item without knowing T.
    void ReleaseItem(AbstractBoardItem& item) override { static_cast<IComponentPool&>(*this).Release(item); }

protected:
    // Dereferences the asset without a check, so a template must be set before the pool asks for
    // it.
    const Template& Source() const override { return *_source; }

private:
    Asset<Template> _source;

public:
    using Serialised = Extends<AbstractBoardPool, AbstractPool<T>, &AbstractBoardPool::_source>;
};

// A class of its own, not an alias, so that ChessBoardItemFactory.h can name it by forward
// declaration.
class ChessPiecePool final : public AbstractBoardPool<ChessPiece> {
public:
    using Serialised = Extends<ChessPiecePool, AbstractBoardPool<ChessPiece>>;
};
class BoardDecorationPool final : public AbstractBoardPool<BoardDecoration> {
public:
    using Serialised = Extends<BoardDecorationPool, AbstractBoardPool<BoardDecoration>>;
};
class BoardArrowPool final : public AbstractBoardPool<BoardArrowDecoration> {
public:
    using Serialised = Extends<BoardArrowPool, AbstractBoardPool<BoardArrowDecoration>>;
};
