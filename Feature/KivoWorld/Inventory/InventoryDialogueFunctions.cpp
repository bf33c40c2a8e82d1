/*
 * Adds three yes-or-no questions about the inventory to the functions that scripts can call; the
 * inventory is asked anew at each call.
 */
#include "Inventory/InventoryDialogueFunctions.h"

#include "Inventory/IInventoryManager.h"
#include "Inventory/InventoryDsl.h"
#include "Narrel/NarrelFunctions.h"

void InventoryDialogueFunctions::AddTo(NarrelFunctions& functions) {
    using enum NarrelKind;
    const auto text = [](const NarrelValue& value) { return std::get<std::string>(value); };
    // The functions keep a pointer to this object, so it must outlive their use.
    functions.Add("has_item", {{Text}, Bool}, [this, text](auto a) { return HasItem(text(a[0])); });
    functions.Add("has_item_with", {{Text, Text}, Bool}, [this, text](auto a) { return HasItemWith(text(a[0]), text(a[1])); });
    functions.Add("has_any_item", {{}, Bool}, [this](auto) { return HasAnyItem(); });
}

// An empty set of descriptors fits every variant, so a hat of any color will do for "hat".
bool InventoryDialogueFunctions::HasItem(const std::string& itemKey) const { return _inventory.HasOwnedVariant(itemKey, {}); }

bool InventoryDialogueFunctions::HasItemWith(const std::string& itemKey, const std::string& descriptors) const {
    return _inventory.HasOwnedVariant(itemKey, InventoryDsl::ParseDescriptorArgument(descriptors));
}

bool InventoryDialogueFunctions::HasAnyItem() const { return _inventory.OwnedVariantCount() > 0; }
