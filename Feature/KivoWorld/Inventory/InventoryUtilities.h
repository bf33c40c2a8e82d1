#pragma once
#include "Inventory/InventoryBank.h"
#include "Inventory/OwnedItemVariant.h"

struct InventoryUtilities {
    using DescriptorMap = OwnedItemVariant::DescriptorMap;

    static std::string GetJournalKey(const std::string& itemKey);
    // The descriptors with their keys spelled as the item spells them. Otherwise `error` says what is wrong with the first bad
    // one.
    static std::optional<DescriptorMap> TryGetValidatedDescriptors(const InventoryItem& item, const DescriptorMap& descriptors,
                                                                   std::string& error, bool requireEveryDescriptor = false);
    static bool IsValidDescriptorValue(const InventoryDescriptorSchema& schema, const std::string& value);
};
