#pragma once
#include "Inventory/OwnedItemVariant.h"

#include <vector>

struct InventoryDescriptorSchema;

// Items as text: in scripts, in the journal and in the catalogue of pictures.
struct InventoryDsl {
    using DescriptorMap = OwnedItemVariant::DescriptorMap;
    using DescriptorPairs = std::vector<std::pair<std::string, std::string>>;

    static constexpr const char* OwnedSentinel = "owned";  // the journal's entry for an item without descriptors
    static constexpr char VariantSeparator = ';', DescriptorPairSeparator = ',', DescriptorKeyValueSeparator = '=',
                          ItemDescriptorSeparator = '|';

    // "hat" or "hat|color=red,size=big". Nothing for a path without a key.
    static std::optional<OwnedItemVariant> TryParseItemPath(const std::string& raw);
    // "color=red, size=big", in any letter case. What isn't a pair is skipped.
    static DescriptorMap ParseDescriptorArgument(const std::string& raw);
    // "hat|color=red,size=big, scarf": commas part both the paths and the descriptors of one path.
    static std::vector<std::string> SplitItemPaths(const std::string& raw);

    // One variant in the journal. Every descriptor of the schema is named, also without a value: "color=red,size=".
    static std::string EncodeVariantDescriptors(const std::vector<InventoryDescriptorSchema>& schema,
                                                const DescriptorMap& descriptors);
    // The variants of a journal entry, exactly as they are written.
    static std::vector<OwnedItemVariant> DecodeVariants(const std::string& baseKey, const std::string& raw);
    static std::vector<std::string> SplitVariants(const std::string& raw);
    static std::string JoinVariants(const std::vector<std::string>& variants);

    // Trimmed, in lower case and sorted by key: "color=red,size=big".
    static std::string EncodeCanonicalDescriptorKey(const DescriptorMap& descriptors);
    static DescriptorPairs BuildSortedDescriptorPairs(const DescriptorMap& descriptors);
    // The canonical keys of all subsets, the most specific first and the empty one last.
    static std::vector<std::string> EnumerateDescriptorFallbackKeys(const DescriptorMap& descriptors);
};
