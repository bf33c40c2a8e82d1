/*
 * Turns the backend's rows into the map of items, and answers small questions about one item.
 * ToBank calls ToItem for each row, and that calls ToModel for each descriptor. Rows without
 * content are skipped on both levels, but one missing key throws through all three, so that no map
 * comes out at all.
 */
#include "Inventory/InventoryBank.h"

#include "Foundation/LowerLetters.h"
#include "Inventory/InventoryConstants.h"

#include <algorithm>
#include <stdexcept>

// With no values listed the answer is false for everything, so HasFixedValues has to be asked
// first, as IsValidDescriptorValue does.
bool InventoryDescriptorSchema::IsValidValue(const std::string& value) const {
    return !value.empty() &&
           std::ranges::any_of(Values, [&](const std::string& listed) { return LowerLetters(listed) == LowerLetters(value); });
}

std::string InventoryDescriptorSchema::GetValueLineId(const std::string& value) {
    return InventoryConstants::ItemDescriptorLineIdPrefix + value;
}

std::vector<std::string> InventoryDescriptorSchema::GetValueLineIds() const {
    std::vector<std::string> lineIds(Values.size());
    std::ranges::transform(Values, lineIds.begin(), GetValueLineId);
    return lineIds;
}

std::string InventoryItem::NameLineId() const { return InventoryConstants::ItemNameLineIdPrefix + Key; }

std::string InventoryItem::DescriptionLineId() const { return InventoryConstants::ItemDescriptionLineIdPrefix + Key; }

// The pointer leads into Descriptors and is good only while that list stays unchanged.
const InventoryDescriptorSchema* InventoryItem::TryGetDescriptorSchema(const std::string& key) const {
    const auto found =
        std::ranges::find_if(Descriptors, [&](const auto& schema) { return LowerLetters(schema.Key) == LowerLetters(key); });
    return key.empty() || found == Descriptors.end() ? nullptr : &*found;
}

InventoryDescriptorSchema InventoryDescriptorSchemaJson::ToModel() const {
    if (!Key) throw std::invalid_argument("Inventory descriptor key is missing");
    return {*Key, Values};
}

InventoryItem InventoryItemJson::ToItem() const {
    std::vector<InventoryDescriptorSchema> descriptors;
    for (const auto& row : Descriptors)
        if (row) descriptors.push_back(row->ToModel());
    if (!Key) throw std::invalid_argument("Inventory item key is missing");
    return {*Key, std::move(descriptors)};
}

InventoryBank::ItemMap InventoryBankJson::ToBank() const {
    InventoryBank::ItemMap bank;
    for (const auto& row : Items) {
        if (!row) continue;
        const InventoryItem item = row->ToItem();
        // When two rows share a key, the later item replaces the earlier.
        bank.insert_or_assign(item.Key, item);
    }
    return bank;
}
