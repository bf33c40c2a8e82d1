/*
 * Holds the corner, grid and vertex helpers that shapes share. Corner lookups all pass through
 * CheckedCorner, so a bad number throws before it indexes anything.
 */
#include "FlowImage/Geometry/PlaneMaths.h"

#include <stdexcept>
#include <string>

int CheckedCorner(int corner) {
    if (corner < 0 || corner > 3) throw std::out_of_range("There is no corner " + std::to_string(corner));
    return corner;
}

Vector2 GetCornerMirror(int corner) {
    constexpr Vector2 mirrors[] = {{1, 1}, {1, -1}, {-1, -1}, {-1, 1}};
    return mirrors[CheckedCorner(corner)];
}

Vector2 CornerOf(const Rect& rect, int corner) {
    const Vector2 mirror = GetCornerMirror(corner);
    // A positive mirror means that inwards is towards greater coordinates, so the corner lies on
    // the minimum side.
    return {mirror.x > 0 ? rect.X : rect.Max().x, mirror.y > 0 ? rect.Y : rect.Max().y};
}

void JoinColumns(MeshBuilder& builder, int height) {
    // The first vertex of the column before. With height 3 and 6 vertices it is 0, and the first
    // cell becomes triangles 0, 1, 4 and 0, 4, 3. After a lone first column it is negative and the
    // loop doesn't run.
    const int before = builder.VertexCount() - 2 * height;
    for (int k = std::max(before, 0); k < before + height - 1; ++k) {
        builder.AddTriangle(k, k + 1, k + height + 1);
        builder.AddTriangle(k, k + height + 1, k + height);
    }
}

CanvasVertex MakeVertUV(Vector2 position, Color32 color, Vector2 uv) {
    return {.Position = {position, 0}, .Color = color, .Uvs = {Vector4(uv, 0, 0)}};
}

Rect BoundsOf(std::span<const CanvasVertex> vertices) {
    if (vertices.empty()) return {};
    // Starts from a real vertex, so that the origin isn't drawn into the bounds.
    Vector2 min = vertices.front().Position, max = min;
    for (const CanvasVertex& vertex : vertices) {
        min = glm::min(min, Vector2(vertex.Position));
        max = glm::max(max, Vector2(vertex.Position));
    }
    return Rect::Between(min, max);
}

std::array<Vector2, 4> Extrude(Vector2 start, Vector2 end, float distance, bool toTheRight) {
    const Vector2 offset = Normalized(RightOf(end - start)) * distance;
    // Both orders wind the same way round, whichever side the strip is on.
    if (toTheRight) return {start, end, end + offset, start + offset};
    return {start - offset, end - offset, end, start};
}
