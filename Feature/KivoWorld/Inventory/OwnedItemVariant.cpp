/*
 * Looks up descriptors by exact key and compares their values through LowerLetters, so "Red" meets
 * "red". An absent descriptor fails the match, and an empty requirement matches any item.
 */
#include "Inventory/OwnedItemVariant.h"

#include "Foundation/LowerLetters.h"

#include <algorithm>

std::optional<std::string> OwnedItemVariant::TryGetDescriptor(const std::string& key) const {
    const auto found = Descriptors.find(key);
    if (found == Descriptors.end()) return std::nullopt;
    return found->second;
}

bool OwnedItemVariant::MatchesAll(const DescriptorMap& required) const {
    return std::ranges::all_of(required, [this](const auto& pair) {
        const auto value = TryGetDescriptor(pair.first);
        return value && LowerLetters(*value) == LowerLetters(pair.second);
    });
}
