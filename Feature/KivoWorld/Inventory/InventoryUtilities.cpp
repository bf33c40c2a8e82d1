/*
 * Decides whether an item may have the descriptors that a caller asks for.
 * TryGetValidatedDescriptors takes them one by one and stops at the first that fails, with the
 * reason in error; what passes comes out under the schema's spelling of the key, with the value as
 * it was given.
 */
#include "Inventory/InventoryUtilities.h"

#include "Foundation/Extensions.h"
#include "Inventory/InventoryConstants.h"

#include <fmt/format.h>

namespace {

constexpr const char* ReservedValueCharacters = ";,=|";  // they separate things in item paths and in the journal

}  // namespace

std::string InventoryUtilities::GetJournalKey(const std::string& itemKey) { return InventoryJournalKeys::Item.For(itemKey); }

std::optional<InventoryUtilities::DescriptorMap> InventoryUtilities::TryGetValidatedDescriptors(const InventoryItem& item,
                                                                                                const DescriptorMap& descriptors,
                                                                                                std::string& error,
                                                                                                bool requireEveryDescriptor) {
    const auto fail = [&error](std::string reason) {
        error = std::move(reason);
        return std::nullopt;
    };
    error.clear();
    if (!item.HasDescriptors() && !descriptors.empty()) return fail("item does not accept descriptors");

    DescriptorMap validated;
    for (const auto& [key, value] : descriptors) {
        if (IsBlank(key)) return fail("descriptor key is empty");
        const auto* schema = item.TryGetDescriptorSchema(key);
        if (!schema) return fail("unknown descriptor (" + key + ")");
        if (!IsValidDescriptorValue(*schema, value))
            return fail(fmt::format("invalid value ({}) for descriptor ({})", value, schema->Key));
        // The lookup ignores letter case, so "Color" and "color" would both land on one schema
        // key; the second is refused rather than dropped.
        if (!validated.emplace(schema->Key, value).second) return fail("duplicate descriptor (" + schema->Key + ")");
    }
    for (const auto& schema : item.Descriptors)
        if (requireEveryDescriptor && !validated.contains(schema.Key)) return fail("missing descriptor (" + schema.Key + ")");
    return validated;
}

bool InventoryUtilities::IsValidDescriptorValue(const InventoryDescriptorSchema& schema, const std::string& value) {
    // A value such as "red,big" would be cut in two when the journal is read back.
    if (IsBlank(value) || value.find_first_of(ReservedValueCharacters) != std::string::npos) return false;
    // Without a fixed list any value that passed the first check will do.
    return !schema.HasFixedValues() || schema.IsValidValue(value);
}
