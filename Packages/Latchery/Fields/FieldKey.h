#pragma once
#include "Records/JsonForm.h"

#include <cstdint>
#include <string>

// The name of a field. Keys are compared by their hashes alone.
class FieldKey {
public:
    FieldKey() = default;
    FieldKey(std::string_view name) : _name(name), _hashCode(GenerateHashCode(name)) {}
    FieldKey(const char* name) : FieldKey(std::string_view(name)) {}

    // FNV-1a over the name's UTF-16 units; 0 for an empty name.
    static std::int32_t GenerateHashCode(std::string_view name);

    const std::string& Name() const { return _name; }
    std::int32_t GetHashCode() const { return _hashCode; }
    bool IsValid() const { return !_name.empty(); }
    bool operator==(const FieldKey& other) const { return _hashCode == other._hashCode; }

private:
    std::string _name;
    std::int32_t _hashCode = 0;
};

template <>
struct std::hash<FieldKey> {
    std::size_t operator()(const FieldKey& key) const { return std::uint32_t(key.GetHashCode()); }
};

// In files its name, or {"name": …, "hashCode": …}. The hash is always derived from the name.
template <>
struct JsonForm<FieldKey> {
    static void Read(const Json& json, FieldKey& key, const JsonPlace& place);
    static Json Write(const FieldKey& key, Dialect) { return key.Name(); }
};
