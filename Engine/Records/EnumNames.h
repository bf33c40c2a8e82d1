// The names of an enum's values, taken from the compiler. Values from -16 to 127 have them.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

class EnumTable {
public:
    struct Entry {
        std::int64_t Value;
        std::string_view Name;
        std::string Wire;  // the name in JSON, where it differs
    };
    EnumTable(std::string_view spelled, std::int64_t first);

    std::string_view NameOf(std::int64_t value) const;  // empty for a number without a name
    const Entry* Find(std::int64_t value) const;
    const Entry* Find(std::string_view nameOrWire, bool anyCase) const;
    std::vector<Entry> Entries;  // by value
};

template <class E, int First, std::size_t... I>
std::string_view SpelledValues(std::index_sequence<I...>) {
    return []<auto... Values>() -> std::string_view { return __PRETTY_FUNCTION__; }.template operator()<E(int(I) + First)...>();
}

// An enum whose values have other names in JSON has a function beside it: std::string WireName(NpcKey key);
template <class E>
const EnumTable& TableOf() {
    static const EnumTable table = [] {
        constexpr int first = std::is_signed_v<std::underlying_type_t<E>> ? -16 : 0;
        EnumTable made(SpelledValues<E, first>(std::make_index_sequence<128 - first>()), first);
        if constexpr (requires(E value) { WireName(value); })
            for (auto& entry : made.Entries) entry.Wire = WireName(E(entry.Value));
        return made;
    }();
    return table;
}

template <class E>
std::string_view EnumName(E value) {
    return TableOf<E>().NameOf(std::int64_t(value));
}

template <class E>
std::optional<E> EnumFromName(std::string_view name, bool anyCase = false) {
    const auto* entry = TableOf<E>().Find(name, anyCase);
    return entry ? std::optional(E(entry->Value)) : std::nullopt;
}

// Every named value, lowest first.
template <class E>
std::vector<E> EnumValues() {
    std::vector<E> values;
    for (const auto& entry : TableOf<E>().Entries) values.push_back(E(entry.Value));
    return values;
}
