#pragma once
#include <cstdint>

// Each collider is on one of 32 layers, and a query names those that it looks at: one bit for each.
using LayerMask = std::uint32_t;

struct Layers {
    static constexpr int Count = 32;
    static constexpr int Default = 0, IgnoreRaycast = 2;

    static constexpr LayerMask All = ~LayerMask(0);
    static constexpr LayerMask Raycast = All & ~(LayerMask(1) << IgnoreRaycast);
    static constexpr LayerMask Only(int layer) { return layer >= 0 && layer < Count ? LayerMask(1) << layer : 0; }
};
