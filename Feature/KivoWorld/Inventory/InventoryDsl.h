#pragma once
#include <map>
#include <string>

// Items as text.
struct InventoryDsl {
    // "color=red, size=big", in any letter case. What isn't a pair is skipped.
    static std::map<std::string, std::string> ParseDescriptorArgument(const std::string& raw);
    // The same form, trimmed, in lower case and sorted by key: "color=red,size=big".
    static std::string EncodeCanonicalDescriptorKey(const std::map<std::string, std::string>& descriptors);
};
