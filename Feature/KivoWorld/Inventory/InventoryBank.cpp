#include "Inventory/InventoryBank.h"

#include <stdexcept>

InventoryBank::ItemMap InventoryBankJson::ToBank() const {
    InventoryBank::ItemMap bank;
    for (const auto& row : Items) {
        if (!row) continue;
        if (!row->Key) throw std::invalid_argument("Inventory item key is missing");
        InventoryItem item{*row->Key, {}};
        for (const auto& descriptor : row->Descriptors) {
            if (!descriptor) continue;
            if (!descriptor->Key) throw std::invalid_argument("Inventory descriptor key is missing");
            item.Descriptors.push_back({*descriptor->Key, descriptor->Values});
        }
        bank.insert_or_assign(item.Key, item);
    }
    return bank;
}
