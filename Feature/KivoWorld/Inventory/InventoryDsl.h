#pragma once
#include "Inventory/OwnedItemVariant.h"

#include <vector>

// Items as text.
struct InventoryDsl {
    // "color=red, size=big", in any letter case. What isn't a pair is skipped.
    static std::map<std::string, std::string> ParseDescriptorArgument(const std::string& raw);
    // The same form, trimmed, in lower case and sorted by key: "color=red,size=big".
    static std::string EncodeCanonicalDescriptorKey(const std::map<std::string, std::string>& descriptors);
    // "hat" or "hat|color=red,size=big". Nothing for a path without a key.
    static std::optional<OwnedItemVariant> TryParseItemPath(const std::string& raw);
    // "hat|color=red,size=big, scarf": commas part both the paths and the descriptors of one path.
    static std::vector<std::string> SplitItemPaths(const std::string& raw);
};
