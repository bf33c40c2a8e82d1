/*
 * Sums up a whole list of items by walking through it.
 */
#include "Display/DrawItem.h"

#include "Display/Material.h"

#include <algorithm>

std::int64_t DrawList::Triangles() const {
    std::int64_t triangles = 0;
    // An item without instances counts once: 36 indices are 12 triangles, and with 5 instances
    // they are 60.
    for (const auto& item : _items)
        triangles += std::int64_t(item.Indices().IndexCount / 3 * std::max<std::size_t>(1, item.Instances.size()));
    return triangles;
}

bool DrawList::IsAnimated() const {
    return std::ranges::any_of(_items, [](const DrawItem& item) { return item.Material->GetShader().IsAnimated(); });
}
