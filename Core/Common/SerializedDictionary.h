/*
 * Keeps the list of pairs as the real content and builds a map from it at the first read. Reads go
 * through that map, while SetValue and Clear change the list and discard the map, so the next read
 * builds it anew.
 */
#pragma once
#include "Records/Members.h"
#include "Records/OrderedMap.h"

#include <algorithm>
#include <optional>
#include <ranges>

template <class K, class V>
struct SerializedKeyValuePair {
    K Key{};
    V Value{};
};

// A map that scenes and settings write as a list of pairs. Of two entries with one key the later counts.
template <class K, class V>
class SerializedDictionary {
public:
    static constexpr Wire WireNames[] = {{"_entries", "m_Entries", OlderName}};

    auto Keys() const { return std::views::keys(Lookup()); }
    auto Values() const { return std::views::values(Lookup()); }
    // The pointer leads into the map, so it holds only until the next SetValue or Clear.
    const V* TryGetValue(const K& key) const { return Lookup().Find(key); }
    V GetValueOrDefault(const K& key, V otherwise = {}) const {
        const V* value = TryGetValue(key);
        return value ? *value : otherwise;
    }

    void SetValue(const K& key, V value) {
        _lookup.reset();
        // Searched from the back, to change the entry that counts in Lookup. With (a, 1) and (a,
        // 2), setting a to 3 changes the second pair; changing the first would have no effect on
        // reads.
        const auto latest = std::ranges::find(_entries.rbegin(), _entries.rend(), key, &SerializedKeyValuePair<K, V>::Key);
        if (latest == _entries.rend())
            _entries.push_back({key, std::move(value)});
        else
            latest->Value = std::move(value);
    }
    void Clear() {
        _entries.clear();
        _lookup.reset();
    }

private:
    const OrderedMap<K, V>& Lookup() const {
        if (!_lookup) {
            _lookup.emplace();
            for (const auto& [key, value] : _entries) _lookup->insert_or_assign(key, value);
        }
        return *_lookup;
    }

    std::vector<SerializedKeyValuePair<K, V>> _entries;
    mutable std::optional<OrderedMap<K, V>> _lookup;

public:
    using Serialised = Members<SerializedDictionary, &SerializedDictionary::_entries>;
};
