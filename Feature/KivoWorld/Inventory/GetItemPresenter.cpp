/*
 * Takes the newly acquired variant, loads its sprite, shrinks the held item and then shows the
 * slide.
 */
#include "Inventory/GetItemPresenter.h"

#include "Inventory/IInventoryManager.h"
#include "Npc/INpcItemHandoffManager.h"
#include "Tasks/Finally.h"

Task<> GetItemPresenter::RunAsync(Ref<IGetItemView> view, NodeMetadata, CancelToken token) {
    const auto variant = _inventoryManager.ConsumeRecentlyAcquiredVariant();
    const auto sprite = co_await _spriteRegistry.ResolveSpriteAsync(variant.BaseKey, variant.Descriptors, token);
    // A cancelled sprite load returns null instead of throwing, so the token is checked here.
    token.ThrowIfCancelled();
    co_await _itemHandoffManager.ScaleOutHeldItemAsync(token);

    // Runs on completion and on cancellation alike.
    const Finally end([this, &view] {
        if (view) view->Hide();
        _itemHandoffManager.ReleaseGiveHold();
    });
    view->Show(sprite);
    co_await view->WaitForGetAsync(token);
}
