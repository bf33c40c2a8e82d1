#pragma once
#include "Maths/Vector.h"

#include <cstddef>
#include <cstdint>
#include <stdexcept>
#include <string>
#include <vector>

namespace tinygltf {
class Model;
}

// Indices come from the file and may point anywhere.
template <class T>
const T& GltfItem(const std::vector<T>& list, int index, const char* kind) {
    if (std::size_t(index) >= list.size())
        throw std::runtime_error(std::string("there is no ") + kind + " " + std::to_string(index));
    return list[std::size_t(index)];
}

// A list of numbers or vectors in a file's buffer, whatever type they are stored as. Refuses one that reaches outside it.
class GltfAccessor {
public:
    GltfAccessor(const tinygltf::Model& file, int index);

    std::size_t Count() const { return _count; }
    // Components that the file doesn't have are 1.
    Vector4 Vector(std::size_t index) const;
    std::uint32_t Integer(std::size_t index) const;

private:
    float Component(const unsigned char* bytes) const;

    const unsigned char* _bytes;
    std::size_t _count, _stride, _componentSize;
    int _componentType, _components;
    bool _isNormalized;
};
