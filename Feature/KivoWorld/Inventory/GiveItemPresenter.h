#pragma once
#include "Inventory/IGiveItemPresenter.h"

class IInventoryManager;

struct GiveItemTags {
    static constexpr const char* GiveItem = "give_item";     // the node's tag
    static constexpr const char* OtherOption = "other";      // takes whatever the learner carries
    static constexpr const char* NothingOption = "nothing";  // for empty hands
};

// Finds the option that fits what the learner carries, and lets them hand that over. It is the script that takes the item away.
class GiveItemPresenter final : public IGiveItemPresenter, public Living {
public:
    GiveItemPresenter(const IInventoryManager& inventory, IInventorySpriteRegistry& sprites)
        : _inventoryManager(inventory), _spriteRegistry(sprites) {}

    Task<std::optional<int>> RunAsync(Ref<IGiveItemView> view, std::vector<DialogueOption> options, NodeMetadata node,
                                      CancelToken token) override;

private:
    std::optional<OwnedItemVariant> TryResolveVariant(const DialogueOption& option) const;
    std::optional<OwnedItemVariant> TryPickRandomOwnedVariant() const;
    Task<int> GiveAsync(Ref<IGiveItemView> view, int optionId, OwnedItemVariant variant, CancelToken token);

    const IInventoryManager& _inventoryManager;
    IInventorySpriteRegistry& _spriteRegistry;
};
