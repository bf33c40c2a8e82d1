/*
 * Keeps track of whether an item is in use, where it stands and which animations move it. Spawn
 * ties it to a registry, a factory and a pool. Animations then enter and leave the running list
 * through the Register and Unregister methods, which also tell the registry, and Despawn cancels
 * what runs before the item is released.
 */
#include "Items/AbstractBoardItem.h"

#include "Animation/AbstractBoardAnimation.h"
#include "Animation/BoardAnimationScope.h"
#include "Animation/ChessBoardAnimationRegistry.h"
#include "Common/Errors.h"
#include "Display/SpriteRenderer.h"
#include "Items/ChessBoardItemFactory.h"

#include <algorithm>

void AbstractBoardItem::Spawn(ChessBoardAnimationRegistry* registry, ChessBoardItemFactory& factory, IBoardItemPool& ownerPool) {
    Initialize(registry, factory);
    _ownerPool = &ownerPool;
    MarkSpawned();
}

void AbstractBoardItem::Initialize(ChessBoardAnimationRegistry* registry, ChessBoardItemFactory& factory) {
    _registry = registry;
    _factory = factory;
}

void AbstractBoardItem::SetSquare(BoardSquare square) {
    _square = square;
    OnSquareSet(square);
}

void AbstractBoardItem::SetSortingOrder(int order) {
    if (auto* renderer = Renderer()) renderer->SetSortingOrder(order);
}

void AbstractBoardItem::Despawn() {
    if (!_isSpawned) return;
    // Cleared before the animations are cancelled: a callback that calls Despawn again then
    // returns at once, and the item isn't released twice.
    _isSpawned = false;
    TerminateAll(AnimationTerminationMode::Cancel);
    if (!ComponentPool) throw InvalidOperation("Owner pool not assigned");
    ComponentPool->Release(*this);
}

// Walks a copy: what ends leaves the list, and callbacks may start new motions.
void AbstractBoardItem::TerminateAll(AnimationTerminationMode mode) {
    for (const auto& running : std::vector(_running)) {
        const auto animation = running.Lock();
        // Passes over animations that no longer exist and the one that the scope names as parent,
        // so that a motion started inside another doesn't end the one it belongs to.
        if (!animation || animation.get() == BoardAnimationScope::TryGetAnimationParent()) continue;
        mode == AnimationTerminationMode::Complete ? animation->Complete() : animation->Cancel();
    }
}

bool AbstractBoardItem::IsAnimating() const {
    return std::ranges::any_of(_running, [](const auto& running) {
        const auto animation = running.Lock();
        return animation && !animation->IsAmbient();
    });
}

void AbstractBoardItem::RegisterRunningAnimation(AbstractBoardAnimation& animation) {
    _running.emplace_back(animation);
    if (_registry) _registry->NotifyAnimationStarted(animation.IsAmbient());
}

void AbstractBoardItem::UnregisterRunningAnimation(AbstractBoardAnimation& animation) {
    const auto found = std::ranges::find(_running, Ref<AbstractBoardAnimation>(animation));
    // An animation that isn't in the list is not reported, so the registry gets at most one finish
    // for each start.
    if (found == _running.end()) return;
    _running.erase(found);
    if (_registry) _registry->NotifyAnimationFinished(animation.IsAmbient());
}
