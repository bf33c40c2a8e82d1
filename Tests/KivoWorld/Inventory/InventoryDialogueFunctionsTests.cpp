/*
 * Checks the yes-or-no questions that dialogue scripts ask about the inventory, against a fixed
 * inventory with a single hat, so no world is launched.
 */
#include "Inventory/IInventoryManager.h"
#include "Inventory/InventoryDialogueFunctions.h"

#include <algorithm>

#include <gtest/gtest.h>

namespace {

struct OneHat final : IInventoryManager {
    using Descriptors = std::map<std::string, std::string>;
    int OwnedVariantCount() const override { return 1; }
    bool HasRecentlyAcquiredVariant() const override { return false; }
    bool HasOwnedVariant(const std::string& baseKey, const Descriptors& descriptors) const override {
        // Both maps iterate in key order, as std::ranges::includes requires. Each requested pair
        // must be owned, so an empty request fits the hat.
        const Descriptors own{{"color", "light red"}, {"size", "big"}};
        return baseKey == "hat" && std::ranges::includes(own, descriptors);
    }
};

TEST(InventoryDialogueFunctions, ItemsAreFoundByWhatTheScriptNames) {
    const OneHat inventory;
    const InventoryDialogueFunctions functions(&inventory);
    EXPECT_TRUE(functions.HasItem("hat"));
    EXPECT_FALSE(functions.HasItem("bread"));
    // Spaces and case are ignored. In the last case "size=", "=big" and "new" lack a key or a
    // value and are dropped, which leaves a colour that fits.
    const std::pair<const char*, bool> cases[] = {
        {" Color = LIGHT red , size=big", true}, {"color=blue", false}, {"", true}, {"size=,=big,new,color=light red", true}};
    for (const auto& [descriptors, isOwned] : cases) EXPECT_EQ(functions.HasItemWith("hat", descriptors), isOwned) << descriptors;
    EXPECT_TRUE(functions.HasAnyItem());
    // Without an inventory the answer is no rather than a crash.
    EXPECT_FALSE(InventoryDialogueFunctions(nullptr).HasAnyItem() || InventoryDialogueFunctions(nullptr).HasItem("hat"));
}

}  // namespace
