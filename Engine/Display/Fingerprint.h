#pragma once
#include <cstdint>
#include <string_view>
#include <type_traits>

class DrawList;
class PropertySet;
class Texture;
struct DrawItem;

// A hash of everything that goes into a picture. The same hash means the same picture.
class Fingerprint {
public:
    // Of numbers, vectors and plain pointers.
    template <class T>
        requires std::is_standard_layout_v<T> && std::is_trivially_destructible_v<T>
    void AddValue(const T& value) {
        AddBytes({reinterpret_cast<const char*>(&value), sizeof value});
    }
    void Add(const DrawList& list);
    void Add(const DrawItem& item);
    void Add(const PropertySet& values);
    void Add(const Texture& texture);

    bool operator==(const Fingerprint&) const = default;

private:
    void AddBytes(std::string_view bytes);
    std::uint64_t _value = 0;
};
