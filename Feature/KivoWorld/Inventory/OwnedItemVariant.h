#pragma once
#include <map>
#include <optional>
#include <string>

// An item with its descriptors, as "hat" with {"color": "red"}.
struct OwnedItemVariant {
    using DescriptorMap = std::map<std::string, std::string>;

    std::string BaseKey;
    DescriptorMap Descriptors;

    std::optional<std::string> TryGetDescriptor(const std::string& key) const;
    // Keys are compared exactly, values without regard to case. Further descriptors don't matter.
    bool MatchesAll(const DescriptorMap& required) const;
    bool operator==(const OwnedItemVariant&) const = default;
};
