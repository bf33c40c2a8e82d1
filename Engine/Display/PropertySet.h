#pragma once
#include "Maths/Vector.h"

#include <cstdint>
#include <memory>
#include <string_view>
#include <variant>
#include <vector>

class Texture;

// The name of a shader's value, such as "_Radius", turned into a number once.
class PropertyName {
public:
    constexpr PropertyName(std::string_view name) {
        for (const char letter : name) _hash = (_hash ^ std::uint8_t(letter)) * 0x100000001b3;
    }
    constexpr PropertyName(const char* name) : PropertyName(std::string_view(name)) {}
    constexpr bool operator==(const PropertyName&) const = default;

private:
    std::uint64_t _hash = 0xcbf29ce484222325;
};

// Named values for a shader: those of a material, of all materials, or of one renderer.
class PropertySet {
public:
    using Value = std::variant<float, Vector4, std::vector<Vector4>, std::shared_ptr<const Texture>>;

    void SetFloat(PropertyName name, float value) { Set(name, value); }
    void SetVector(PropertyName name, const Vector4& value) { Set(name, value); }
    void SetColor(PropertyName name, const Color& value) { Set(name, Vector4(value.R, value.G, value.B, value.A)); }
    void SetVectors(PropertyName name, std::vector<Vector4> values) { Set(name, std::move(values)); }
    void SetTexture(PropertyName name, std::shared_ptr<const Texture> texture) { Set(name, std::move(texture)); }

    // What was never set reads as zero, clear or none.
    float GetFloat(PropertyName name) const { return Get<float>(name); }
    Vector4 GetVector(PropertyName name) const { return Get<Vector4>(name, Vector4(0)); }
    Color GetColor(PropertyName name) const;
    std::shared_ptr<const Texture> GetTexture(PropertyName name) const { return Get<std::shared_ptr<const Texture>>(name); }
    bool Has(PropertyName name) const { return Find(name) != nullptr; }

    void Remove(PropertyName name);
    void Clear();
    bool IsEmpty() const { return _values.empty(); }
    const Value* Find(PropertyName name) const;
    template <class Visit>
    void EachTexture(Visit&& visit) const {
        for (const auto& named : _values)
            if (const auto* texture = std::get_if<std::shared_ptr<const Texture>>(&named.Content); texture && *texture)
                visit(**texture);
    }

    // Sets with the same revision hold the same values.
    long Revision() const { return _revision; }
    bool operator==(const PropertySet& other) const { return _revision == other._revision || _values == other._values; }

protected:
    void Changed();

private:
    struct Named {
        PropertyName Name;
        Value Content;
        bool operator==(const Named&) const = default;
    };

    void Set(PropertyName name, Value value);
    template <class T>
    T Get(PropertyName name, T absent = {}) const {
        const auto* value = Find(name);
        const T* held = value ? std::get_if<T>(value) : nullptr;
        return held ? *held : absent;
    }
    long _revision = 0;
    std::vector<Named> _values;  // few enough that walking them is fastest
};

// Values that one renderer, or one of its material slots, puts in place of the material's own.
using PropertyBlock = PropertySet;
