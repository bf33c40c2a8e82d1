#pragma once
#include "Messaging/Event.h"
#include "Records/OrderedMap.h"

#include <optional>
#include <string>
#include <vector>

// One way in which items of a kind may differ, such as their color. Without values any is allowed.
struct InventoryDescriptorSchema {
    std::string Key;
    std::vector<std::string> Values;
};

struct InventoryItem {
    std::string Key;
    std::vector<InventoryDescriptorSchema> Descriptors;
};

// Every item that the day can hand out.
class InventoryBank {
public:
    using ItemMap = OrderedMap<std::string, InventoryItem>;

    const ItemMap& Items() const { return _items; }
    void Replace(ItemMap items) {
        _items = std::move(items);
        Changed.Raise();
    }
    Event<> Changed;

private:
    ItemMap _items;
};

// The bank as the backend sends it.
struct InventoryDescriptorSchemaJson {
    std::optional<std::string> Key;
    std::vector<std::string> Values;
};
struct InventoryItemJson {
    std::optional<std::string> Key;
    std::vector<std::optional<InventoryDescriptorSchemaJson>> Descriptors;
};
struct InventoryBankJson {
    std::vector<std::optional<InventoryItemJson>> Items;

    InventoryBank::ItemMap ToBank() const;  // throws std::invalid_argument for a missing key
};
