#include "Inventory/InventoryDsl.h"

#include "Narrel/NarrelText.h"
#include "Records/TextCase.h"

std::map<std::string, std::string> InventoryDsl::ParseDescriptorArgument(const std::string& raw) {
    std::map<std::string, std::string> descriptors;
    for (std::size_t begin = 0; begin < raw.size();) {
        const auto end = std::min(raw.find(',', begin), raw.size());
        const auto pair = std::string_view(raw).substr(begin, end - begin);
        begin = end + 1;
        const auto sign = pair.find('=');
        if (sign == std::string_view::npos) continue;
        const auto key = LowerCase(Trimmed(pair.substr(0, sign))), value = LowerCase(Trimmed(pair.substr(sign + 1)));
        if (!key.empty() && !value.empty()) descriptors[key] = value;
    }
    return descriptors;
}

std::string InventoryDsl::EncodeCanonicalDescriptorKey(const std::map<std::string, std::string>& descriptors) {
    std::multimap<std::string, std::string> sorted;
    for (const auto& [key, value] : descriptors)
        if (!Trimmed(key).empty() && !Trimmed(value).empty()) sorted.emplace(LowerCase(Trimmed(key)), LowerCase(Trimmed(value)));
    std::string encoded;
    for (const auto& [key, value] : sorted) encoded += (encoded.empty() ? "" : ",") + key + "=" + value;
    return encoded;
}
