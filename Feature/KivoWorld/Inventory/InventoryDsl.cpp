#include "Inventory/InventoryDsl.h"

#include "Foundation/Extensions.h"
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

std::optional<OwnedItemVariant> InventoryDsl::TryParseItemPath(const std::string& raw) {
    const auto bar = raw.find('|');
    auto key = LowerCase(Trimmed(std::string_view(raw).substr(0, bar)));
    if (key.empty()) return {};
    return OwnedItemVariant{std::move(key), ParseDescriptorArgument(bar == std::string::npos ? "" : raw.substr(bar + 1))};
}

std::vector<std::string> InventoryDsl::SplitItemPaths(const std::string& raw) {
    std::vector<std::string> paths;
    for (const auto& piece : SplitAndTrim(raw, ",")) {
        if (!paths.empty() && piece.contains('=') && !piece.contains('|'))
            paths.back() += "," + piece;
        else
            paths.push_back(piece);
    }
    return paths;
}
