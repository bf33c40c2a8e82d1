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

    bool HasFixedValues() const { return !Values.empty(); }
    bool IsValidValue(const std::string& value) const;  // whether it is listed, in any letter case
    static std::string GetValueLineId(const std::string& value);
    std::vector<std::string> GetValueLineIds() const;
};

struct InventoryItem {
    std::string Key;
    std::vector<InventoryDescriptorSchema> Descriptors;

    std::string NameLineId() const;
    std::string DescriptionLineId() const;
    bool HasDescriptors() const { return !Descriptors.empty(); }
    const InventoryDescriptorSchema* TryGetDescriptorSchema(const std::string& key) const;  // in any letter case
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

// The bank as the backend sends it. The conversions throw std::invalid_argument for a missing key.
struct InventoryDescriptorSchemaJson {
    std::optional<std::string> Key;
    std::vector<std::string> Values;

    InventoryDescriptorSchema ToModel() const;
};
struct InventoryItemJson {
    std::optional<std::string> Key;
    std::vector<std::optional<InventoryDescriptorSchemaJson>> Descriptors;

    InventoryItem ToItem() const;
};
struct InventoryBankJson {
    std::vector<std::optional<InventoryItemJson>> Items;

    InventoryBank::ItemMap ToBank() const;
};
