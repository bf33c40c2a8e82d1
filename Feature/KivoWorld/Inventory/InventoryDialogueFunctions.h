#pragma once
#include "Dialogue/IDialogueFunctionSet.h"

#include <string>

class IInventoryManager;

// Tells dialogue scripts what the learner owns.
class InventoryDialogueFunctions final : public IDialogueFunctionSet {
public:
    explicit InventoryDialogueFunctions(const IInventoryManager& inventory) : _inventory(inventory) {}

    void AddTo(NarrelFunctions& functions) override;
    bool HasItem(const std::string& itemKey) const;
    // Descriptors as "color=red,size=small"; the item may have others too.
    bool HasItemWith(const std::string& itemKey, const std::string& descriptors) const;
    bool HasAnyItem() const;

private:
    const IInventoryManager& _inventory;
};
