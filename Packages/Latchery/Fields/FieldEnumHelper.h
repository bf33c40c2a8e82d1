/*
 * Builds the keys of an enum's members once, on first use, and finds the member of a key by its
 * position, as both lists are in the same order.
 */
#pragma once
#include "Latchery/Fields/FieldKey.h"
#include "Records/EnumNames.h"

#include <optional>
#include <vector>

// The members of an enum as the keys of fields.
template <class Field>
struct FieldEnumHelper {
    static const std::vector<FieldKey>& FieldKeys() {
        static const auto keys = [] {
            std::vector<FieldKey> made;
            for (const Field field : Fields()) made.emplace_back(EnumName(field));
            return made;
        }();
        return keys;
    }

    static std::optional<Field> TryGetEnum(const FieldKey& key) {
        // Runs from the back, so of members whose keys compare equal the last one is found.
        for (std::size_t index = FieldKeys().size(); index-- > 0;)
            if (FieldKeys()[index] == key) return Fields()[index];
        return std::nullopt;
    }

private:
    static const std::vector<Field>& Fields() {
        static const auto fields = EnumValues<Field>();
        return fields;
    }
};
