#pragma once
#include <map>
#include <string>

// Items as text.
struct InventoryDsl {
    // "color=red, size=big", in any letter case. What isn't a pair is skipped.
    static std::map<std::string, std::string> ParseDescriptorArgument(const std::string& raw);
};
