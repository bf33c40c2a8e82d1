/*
 * Computes the hashes by which keys are compared and reads keys from JSON.
 */
#include "Latchery/Fields/FieldKey.h"

#include "Latchery/Text/CharArray.h"

std::int32_t FieldKey::GenerateHashCode(std::string_view name) {
    if (name.empty()) return 0;
    std::uint32_t hash = 2166136261;
    CharArray units;
    // Each unit is mixed in whole, not byte by byte; being unsigned, the product may wrap.
    for (const char16_t unit : units.Write(name).Chars()) hash = (hash ^ unit) * 16777619;
    return std::int32_t(hash);
}

void JsonForm<FieldKey>::Read(const Json& json, FieldKey& key, const JsonPlace& place) {
    std::string name;
    ReadScalar(json.IsObject() ? json["name"] : json, name, place);
    key = FieldKey(name);
}
