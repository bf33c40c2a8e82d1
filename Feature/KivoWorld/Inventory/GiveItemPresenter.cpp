/*
 * Picks the dialogue option that matches the learner's items and returns its id once the give
 * gesture is done. RunAsync chooses, the two Try methods look into the inventory, and GiveAsync
 * shows the picture and waits. No result means that no option fitted.
 */
#include "Inventory/GiveItemPresenter.h"

#include "Foundation/KivoWorldLog.h"
#include "Inventory/IInventoryManager.h"
#include "Inventory/InventoryDsl.h"
#include "Maths/Random.h"
#include "Narrel/NarrelText.h"
#include "Records/TextCase.h"
#include "Tasks/Finally.h"

Task<std::optional<int>> GiveItemPresenter::RunAsync(Ref<IGiveItemView> view, std::vector<DialogueOption> options,
                                                     NodeMetadata node, CancelToken token) {
    std::optional<int> other, nothing;
    // An owned item named by an option wins at once, even if "other" stands before it; the two
    // fallbacks are only remembered, the first of each. Take the options other (0), nothing (1)
    // and an item path (2): owning that item gives 2, owning only something else gives 0, and
    // owning nothing gives 1.
    for (const auto& option : options) {
        if (!option.IsAvailable) continue;
        if (EqualAnyCase(Trimmed(option.Text), GiveItemTags::OtherOption))
            other = other.value_or(option.Id);
        else if (EqualAnyCase(Trimmed(option.Text), GiveItemTags::NothingOption))
            nothing = nothing.value_or(option.Id);
        else if (const auto wanted = TryResolveVariant(option))
            co_return co_await GiveAsync(view, option.Id, *wanted, token);
    }
    const auto carried = TryPickRandomOwnedVariant();
    if (other && carried) co_return co_await GiveAsync(view, *other, *carried, token);
    // Empty hands have nothing to show, so this returns without using the view.
    if (nothing && !carried) co_return nothing;
    KivoWorldLog.Error("Give-item interaction on node '" + node.NodeName +
                       "' found no option matching an owned item, and no valid fallback option; ending dialogue");
    co_return std::nullopt;
}

std::optional<OwnedItemVariant> GiveItemPresenter::TryResolveVariant(const DialogueOption& option) const {
    const auto path = InventoryDsl::TryParseItemPath(option.Text);
    // Text that is not an item path gives no variant, just like an item that is not owned.
    return path ? _inventoryManager.TryGetOwnedVariant(path->BaseKey, path->Descriptors) : std::nullopt;
}

std::optional<OwnedItemVariant> GiveItemPresenter::TryPickRandomOwnedVariant() const {
    const auto& owned = _inventoryManager.GetAllOwnedVariants();
    // Must precede the draw, as an empty list has no index to pick.
    if (owned.empty()) return {};
    return owned[std::size_t(Random::Shared().Below(int(owned.size())))];
}

Task<int> GiveItemPresenter::GiveAsync(Ref<IGiveItemView> view, int optionId, OwnedItemVariant variant, CancelToken token) {
    const auto sprite = co_await _spriteRegistry.ResolveSpriteAsync(variant.BaseKey, variant.Descriptors, token);
    // Without this, a cancelled load would pass for a missing picture and the view would still
    // open.
    token.ThrowIfCancelled();
    // Hides the view even when the wait is cancelled; the view may be gone by then, hence the
    // check.
    const Finally hide([&view] {
        if (view) view->Hide();
    });
    view->Show(sprite);
    co_await view->WaitForGiveAsync(token);
    co_return optionId;
}
