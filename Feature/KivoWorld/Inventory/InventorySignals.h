/*
 * Messages that tell the rest of the program what the inventory gained, lost or now holds.
 */
#pragma once
#include "Inventory/OwnedItemVariant.h"

#include <vector>

struct ItemGrantedSignal {
    OwnedItemVariant Variant;
};
struct ItemRevokedSignal {
    OwnedItemVariant Variant;
};
// Buffered.
struct InventoryListChangedSignal {
    std::vector<OwnedItemVariant> OwnedVariants;
};
