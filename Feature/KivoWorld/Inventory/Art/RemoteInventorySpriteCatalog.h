#pragma once
#include "Inventory/IInventoryArt.h"

class RemoteInventorySpriteCatalog final : public IInventorySpriteCatalog {
public:
    void SetEntries(const std::vector<ItemSprite>& sprites) override;
    std::optional<std::string> TryResolveUrl(const std::string& itemKey,
                                             const OwnedItemVariant::DescriptorMap& descriptors) const override;

private:
    std::map<std::string, std::map<std::string, std::string>> _urls;  // by item key in lower case, then by canonical descriptors
};
