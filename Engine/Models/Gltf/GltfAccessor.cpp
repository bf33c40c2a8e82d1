/*
 * Reads numbers out of a glTF buffer. The constructor checks once that the accessor's whole range
 * lies inside the buffer, and works out its start, stride and component size. After that, Vector
 * and Integer only do pointer arithmetic and don't check the index, so callers have to stay below
 * Count(). The accessor points into the tinygltf model's data, which has to outlive it.
 */
#include "Models/Gltf/GltfAccessor.h"

#include <algorithm>
#include <cstring>
#include <limits>

#include <tiny_gltf.h>

namespace {

template <class T>
T Unaligned(const unsigned char* bytes) {
    // Copied, since the file may place a number at an address that its type isn't aligned to.
    T value;
    std::memcpy(&value, bytes, sizeof value);
    return value;
}

template <class T>
float ToFloat(const unsigned char* bytes, bool isNormalized) {
    const auto value = float(Unaligned<T>(bytes));
    // Signed types reach one further below zero than above: a normalized byte of -128 gives -128 /
    // 127, about -1.008, and is raised to -1.
    return isNormalized ? std::max(value / float(std::numeric_limits<T>::max()), -1.0f) : value;
}

}  // namespace

GltfAccessor::GltfAccessor(const tinygltf::Model& file, int index) {
    const auto& accessor = GltfItem(file.accessors, index, "accessor");
    const auto refuse = [&](const char* reason) { throw std::runtime_error("accessor " + std::to_string(index) + reason); };
    if (accessor.sparse.isSparse) refuse(" is sparse, which isn't supported");
    const auto& view = GltfItem(file.bufferViews, accessor.bufferView, "buffer view");
    const auto& buffer = GltfItem(file.buffers, view.buffer, "buffer").data;

    const int stride = accessor.ByteStride(view);
    _components = tinygltf::GetNumComponentsInType(std::uint32_t(accessor.type));
    // More than four components, as in a 3x3 matrix, wouldn't fit in the array that Vector fills.
    if (stride <= 0 || _components < 1 || _components > 4) refuse(" holds neither numbers nor vectors");
    _count = accessor.count;
    _stride = std::size_t(stride);
    _componentType = accessor.componentType;
    _componentSize = std::size_t(tinygltf::GetComponentSizeInBytes(std::uint32_t(_componentType)));
    _isNormalized = accessor.normalized;

    const std::size_t size = buffer.size();
    // Each number is compared by itself first, so that a huge one can't wrap the sum round; a
    // count of 0 would do so in _count - 1. The last element needs only its components, not a full
    // stride: 3 positions of 12 bytes with a stride of 16 take 2 * 16 + 12 = 44 bytes.
    if (_count == 0 || std::max({view.byteOffset, accessor.byteOffset, _count}) > size ||
        view.byteOffset + accessor.byteOffset + (_count - 1) * _stride + _componentSize * std::size_t(_components) > size)
        refuse(" reaches outside its buffer");
    _bytes = buffer.data() + view.byteOffset + accessor.byteOffset;
}

Vector4 GltfAccessor::Vector(std::size_t index) const {
    float values[4] = {1, 1, 1, 1};
    for (int i = 0; i < _components; ++i) values[i] = Component(_bytes + index * _stride + std::size_t(i) * _componentSize);
    return {values[0], values[1], values[2], values[3]};
}

std::uint32_t GltfAccessor::Integer(std::size_t index) const {
    const auto* bytes = _bytes + index * _stride;
    return _componentSize == 1 ? *bytes : _componentSize == 2 ? Unaligned<std::uint16_t>(bytes) : Unaligned<std::uint32_t>(bytes);
}

float GltfAccessor::Component(const unsigned char* bytes) const {
    switch (_componentType) {
        case TINYGLTF_COMPONENT_TYPE_FLOAT:
            return Unaligned<float>(bytes);
        case TINYGLTF_COMPONENT_TYPE_BYTE:
            return ToFloat<std::int8_t>(bytes, _isNormalized);
        case TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE:
            return ToFloat<std::uint8_t>(bytes, _isNormalized);
        case TINYGLTF_COMPONENT_TYPE_SHORT:
            return ToFloat<std::int16_t>(bytes, _isNormalized);
        case TINYGLTF_COMPONENT_TYPE_UNSIGNED_SHORT:
            return ToFloat<std::uint16_t>(bytes, _isNormalized);
        default:
            return ToFloat<std::uint32_t>(bytes, _isNormalized);
    }
}
