/*
 * Keeps entries in a vector in the order in which their keys first came, and a hash table from
 * each key to its position there. Lookups go through the table, iteration and comparison through
 * the vector alone. Insertion and removal must change both together, or a key would lead to
 * another key's entry.
 */
#pragma once
#include <initializer_list>
#include <stdexcept>
#include <unordered_map>
#include <utility>
#include <vector>

// A map that keeps the order in which its keys came, as documents do.
template <class Key, class Value>
class OrderedMap {
public:
    using key_type = Key;
    using mapped_type = Value;
    using value_type = std::pair<Key, Value>;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<value_type> entries) {
        for (const auto& [key, value] : entries) insert_or_assign(key, value);
    }

    // Keys are read-only: the index relies on them.
    auto begin() const { return _entries.begin(); }
    auto end() const { return _entries.end(); }
    std::size_t size() const { return _entries.size(); }
    bool empty() const { return _entries.empty(); }
    bool contains(const Key& key) const { return _places.contains(key); }

    // The pointer goes into the vector, so it holds until the next insertion or removal.
    const Value* Find(const Key& key) const {
        const auto place = _places.find(key);
        return place == _places.end() ? nullptr : &_entries[place->second].second;
    }
    Value* Find(const Key& key) { return const_cast<Value*>(std::as_const(*this).Find(key)); }
    const Value& at(const Key& key) const {
        if (const Value* value = Find(key)) return *value;
        throw std::out_of_range("no such key");
    }

    Value& operator[](const Key& key) {
        // The size before the append is the position that a new entry is about to take. A known
        // key keeps its place, even if its value is then replaced.
        const auto [place, isNew] = _places.try_emplace(key, _entries.size());
        if (isNew) _entries.emplace_back(key, Value());
        return _entries[place->second].second;
    }
    void insert_or_assign(const Key& key, Value value) { (*this)[key] = std::move(value); }

    bool erase(const Key& key) {
        const auto found = _places.find(key);
        if (found == _places.end()) return false;
        const std::size_t gap = found->second;
        _places.erase(found);
        _entries.erase(_entries.begin() + std::ptrdiff_t(gap));
        // Entries behind the gap have moved up by one: with places 0, 1, 2 and a gap at 1, the 2
        // becomes 1 and the 0 stays.
        for (auto& [other, place] : _places) place -= place > gap;
        return true;
    }
    void clear() {
        _entries.clear();
        _places.clear();
    }

    bool operator==(const OrderedMap& other) const { return _entries == other._entries; }

private:
    std::vector<value_type> _entries;
    std::unordered_map<Key, std::size_t> _places;
};
