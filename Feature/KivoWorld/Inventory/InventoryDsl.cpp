/*
 * Translates between items and the texts that name them. Reading a script's path trims and
 * lowercases keys and values, while reading a journal entry keeps them as they are. Both go
 * through SplitPairs, and descriptor texts are written by JoinPairs, so a change to either reaches
 * script paths, journal entries and canonical keys alike. None of it keeps state.
 */
#include "Inventory/InventoryDsl.h"

#include "Foundation/Extensions.h"
#include "Foundation/LowerLetters.h"
#include "Inventory/InventoryBank.h"

#include <algorithm>
#include <numeric>

#include <fmt/ranges.h>

namespace {

// Descriptors come from outside, and their subsets double with each.
constexpr std::size_t MostPairsWithSubsets = 12;

// Empty pieces count, save for one after a last separator: "a;;b" gives "a", "" and "b", but "a;"
// only "a". An empty text gives none.
std::vector<std::string> SplitAt(const std::string& text, char separator) {
    std::vector<std::string> pieces;
    for (std::size_t begin = 0; begin < text.size();) {
        const auto end = std::min(text.find(separator, begin), text.size());
        pieces.push_back(text.substr(begin, end - begin));
        begin = end + 1;
    }
    return pieces;
}

InventoryDsl::DescriptorPairs SplitPairs(const std::string& text) {
    InventoryDsl::DescriptorPairs pairs;
    for (const auto& piece : SplitAt(text, InventoryDsl::DescriptorPairSeparator)) {
        const auto sign = piece.find(InventoryDsl::DescriptorKeyValueSeparator);
        // The first sign parts key from value, so "a=b=c" gives "a" and "b=c". A piece with no
        // sign or no key is dropped, but "size=" stays with an empty value, as journal entries
        // have it.
        if (sign != 0 && sign != std::string::npos) pairs.emplace_back(piece.substr(0, sign), piece.substr(sign + 1));
    }
    return pairs;
}

std::string JoinPairs(const InventoryDsl::DescriptorPairs& pairs) {
    std::string text;
    for (const auto& [key, value] : pairs) {
        if (!text.empty()) text += InventoryDsl::DescriptorPairSeparator;
        text.append(key).append(1, InventoryDsl::DescriptorKeyValueSeparator).append(value);
    }
    return text;
}

std::string Canonical(std::string_view word) { return LowerLetters(Trimmed(word)); }

}  // namespace

std::optional<OwnedItemVariant> InventoryDsl::TryParseItemPath(const std::string& raw) {
    const auto bar = raw.find(ItemDescriptorSeparator);
    // Without a bar substr gets npos and takes the whole text as the key.
    auto key = Canonical(std::string_view(raw).substr(0, bar));
    if (key.empty()) return {};
    return OwnedItemVariant{std::move(key), ParseDescriptorArgument(bar == std::string::npos ? "" : raw.substr(bar + 1))};
}

InventoryDsl::DescriptorMap InventoryDsl::ParseDescriptorArgument(const std::string& raw) {
    DescriptorMap descriptors;
    // The last of two equal keys wins: "color=red,Color=blue" leaves blue.
    for (const auto& [key, value] : SplitPairs(raw))
        if (!IsBlank(key) && !IsBlank(value)) descriptors[Canonical(key)] = Canonical(value);
    return descriptors;
}

std::vector<std::string> InventoryDsl::SplitItemPaths(const std::string& raw) {
    std::vector<std::string> paths;
    for (const auto& piece : SplitAndTrim(raw, {DescriptorPairSeparator})) {
        // A piece with a sign but no bar carries on the path before it.
        // "hat|color=red,size=big,scarf" comes as three pieces, "size=big" goes back to the hat,
        // and "scarf" starts a path of its own.
        if (!paths.empty() && piece.contains(DescriptorKeyValueSeparator) && !piece.contains(ItemDescriptorSeparator))
            paths.back() += DescriptorPairSeparator + piece;
        else
            paths.push_back(piece);
    }
    return paths;
}

std::string InventoryDsl::EncodeVariantDescriptors(const std::vector<InventoryDescriptorSchema>& schema,
                                                   const DescriptorMap& descriptors) {
    DescriptorPairs pairs;
    // Going by the schema's order gives equal variants equal texts, which TryApplyRevoke relies on
    // to find one in the journal.
    for (const auto& descriptor : schema) {
        const auto value = descriptors.find(descriptor.Key);
        pairs.emplace_back(descriptor.Key, value == descriptors.end() ? "" : LowerLetters(value->second));
    }
    return JoinPairs(pairs);
}

std::vector<OwnedItemVariant> InventoryDsl::DecodeVariants(const std::string& baseKey, const std::string& raw) {
    std::vector<OwnedItemVariant> variants;
    for (const auto& piece : SplitVariants(raw)) {
        if (piece.empty()) continue;
        auto& variant = variants.emplace_back(baseKey);
        for (const auto& [key, value] : SplitPairs(piece)) variant.Descriptors[key] = value;
    }
    return variants;
}

std::vector<std::string> InventoryDsl::SplitVariants(const std::string& raw) { return SplitAt(raw, VariantSeparator); }

std::string InventoryDsl::JoinVariants(const std::vector<std::string>& variants) {
    return fmt::to_string(fmt::join(variants, std::string{VariantSeparator}));
}

std::string InventoryDsl::EncodeCanonicalDescriptorKey(const DescriptorMap& descriptors) {
    return JoinPairs(BuildSortedDescriptorPairs(descriptors));
}

InventoryDsl::DescriptorPairs InventoryDsl::BuildSortedDescriptorPairs(const DescriptorMap& descriptors) {
    DescriptorPairs pairs;
    for (const auto& [key, value] : descriptors)
        if (!IsBlank(key) && !IsBlank(value)) pairs.emplace_back(Canonical(key), Canonical(value));
    std::ranges::stable_sort(pairs, [](const auto& a, const auto& b) { return CompareByKey(a, b) < 0; });
    return pairs;
}

std::vector<std::string> InventoryDsl::EnumerateDescriptorFallbackKeys(const DescriptorMap& descriptors) {
    const auto pairs = BuildSortedDescriptorPairs(descriptors);
    // Thirteen pairs would make 8192 keys, so above the limit only the full key and the empty one
    // are offered.
    if (pairs.size() > MostPairsWithSubsets) return {JoinPairs(pairs), ""};

    std::vector<int> masks(std::size_t(1) << pairs.size());
    std::iota(masks.begin(), masks.end(), 0);
    std::ranges::sort(masks, [](int a, int b) { return CompareByNonzeroBits(a, b) < 0; });
    std::vector<std::string> keys;
    for (const int mask : masks) {
        DescriptorPairs subset;
        // Each bit of the mask stands for one pair: with color and size, mask 2 picks size alone
        // and mask 3 both. Pairs keep their sorted order, so the full set gives the same text as
        // EncodeCanonicalDescriptorKey.
        for (std::size_t bit = 0; bit < pairs.size(); ++bit)
            if (mask & (1 << bit)) subset.push_back(pairs[bit]);
        keys.push_back(JoinPairs(subset));
    }
    return keys;
}
