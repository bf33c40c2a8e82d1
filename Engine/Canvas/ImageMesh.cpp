/*
 * Writes the quads and triangles for each image type, clearing the builder first, since it is
 * shared between graphics. Fills are worked out in a unit square whose corners are then mapped to
 * both the rectangle and the texture, so the picture is cut off rather than squeezed. Radial fills
 * clip that square with LeftOf, once for each edge of a wedge.
 */
#include "Canvas/ImageMesh.h"

#include "Canvas/MeshBuilder.h"

#include <array>
#include <cmath>
#include <numbers>

namespace {

constexpr int MostTiles = 64;  // along one axis; more are stretched

Rect Part(const Rect& whole, Vector2 from, Vector2 to) {
    return Rect::Between(whole.Min() + whole.Size() * from, whole.Min() + whole.Size() * to);
}

// What of a convex shape lies on the left of a line through the point.
std::vector<Vector2> LeftOf(const std::vector<Vector2>& shape, Vector2 point, Vector2 direction) {
    std::vector<Vector2> left;
    const auto side = [&](Vector2 p) { return direction.x * (p.y - point.y) - direction.y * (p.x - point.x); };
    for (std::size_t i = 0; i < shape.size(); ++i) {
        const Vector2 &a = shape[i], &b = shape[(i + 1) % shape.size()];
        const float sideA = side(a), sideB = side(b);
        // Corners on the line are kept, and a crossing is added only between strictly opposite
        // sides, so no corner comes out twice. With sides 1 and -3 the crossing lies a quarter of
        // the way from a to b.
        if (sideA >= 0) left.push_back(a);
        if ((sideA > 0 && sideB < 0) || (sideA < 0 && sideB > 0)) left.push_back(a + (b - a) * (sideA / (sideA - sideB)));
    }
    return left;
}

void AddShape(MeshBuilder& builder, const Rect& rect, const Rect& uv, const std::vector<Vector2>& shape, Color32 color) {
    const int first = builder.VertexCount();
    for (const Vector2& corner : shape)
        builder.AddVertex(rect.Min() + rect.Size() * corner, color, uv.Min() + uv.Size() * corner);
    // A fan around the first corner, which is right only for convex shapes. Corners come
    // counter-clockwise and triangles go out clockwise: four corners give 0, 2, 1 and 0, 3, 2.
    for (int i = 2; i < int(shape.size()); ++i) builder.AddTriangle(first, first + i, first + i - 1);
}

struct Turn {
    Vector2 Centre;
    float Start, Whole;  // degrees, counter-clockwise from the right
};

Turn TurnOf(const ImageFill& fill) {
    // Wraps any origin into 0 to 3, negative ones included: -1 becomes 3 and 5 becomes 1.
    const int origin = ((fill.Origin % 4) + 4) % 4;
    if (fill.Method == FillMethod::Radial90) {
        constexpr std::array<Vector2, 4> corners{{{0, 0}, {0, 1}, {1, 1}, {1, 0}}};
        // A clockwise fill starts at the far end of the same quarter. At the lower left corner it
        // runs from 90 degrees down to 0, otherwise from 0 up to 90.
        return {corners[std::size_t(origin)], -90.0f * float(origin) + (fill.Clockwise ? 90.0f : 0), 90};
    }
    if (fill.Method == FillMethod::Radial180) {
        constexpr std::array<Vector2, 4> middles{{{0.5f, 0}, {0, 0.5f}, {0.5f, 1}, {1, 0.5f}}};
        return {middles[std::size_t(origin)], -90.0f * float(origin) + (fill.Clockwise ? 180.0f : 0), 180};
    }
    // A whole turn starts and ends at the same side, so the direction doesn't matter here. Origin
    // 0 starts at -90, straight down.
    return {{0.5f, 0.5f}, -90.0f + 90.0f * float(origin), 360};
}

}  // namespace

void BuildSimpleImage(MeshBuilder& builder, Rect rect, const Rect& uv, Color32 color) {
    builder.Clear();
    builder.AddQuad(rect, uv, color);
}

Sides FittedBorder(const Sprite& sprite, float pixelsPerUnit, Vector2 size) {
    Sides border = sprite.Border();
    for (float* side : {&border.Left, &border.Bottom, &border.Right, &border.Top}) *side /= pixelsPerUnit;
    const auto shrink = [](float& near, float& far, float room) {
        if (near + far <= room || near + far <= 0) return;
        // Both sides shrink by the same part: borders of 30 and 10 in a room of 20 become 15 and
        // 5. A negative room counts as none.
        const float part = std::max(room, 0.0f) / (near + far);
        near *= part;
        far *= part;
    };
    shrink(border.Left, border.Right, size.x);
    shrink(border.Bottom, border.Top, size.y);
    return border;
}

void BuildSlicedImage(MeshBuilder& builder, const Rect& rect, const Sprite& sprite, float pixelsPerUnit, bool fillCentre,
                      Color32 color) {
    builder.Clear();
    const Sides border = FittedBorder(sprite, pixelsPerUnit, rect.Size());
    const Rect outer = sprite.OuterUv(), inner = sprite.InnerUv();
    // Four lines each way bound the nine cells. The texture lines don't move when the border is
    // shrunk, so its picture is squeezed, not cut.
    const float x[] = {rect.X, rect.X + border.Left, rect.Max().x - border.Right, rect.Max().x};
    const float y[] = {rect.Y, rect.Y + border.Bottom, rect.Max().y - border.Top, rect.Max().y};
    const float u[] = {outer.X, inner.X, inner.Max().x, outer.Max().x};
    const float v[] = {outer.Y, inner.Y, inner.Max().y, outer.Max().y};
    for (int column = 0; column < 3; ++column)
        for (int row = 0; row < 3; ++row) {
            if (column == 1 && row == 1 && !fillCentre) continue;
            // Skips cells without area, such as the left column of a sprite with no left border.
            if (x[column + 1] <= x[column] || y[row + 1] <= y[row]) continue;
            builder.AddQuad(Rect::Between({x[column], y[row]}, {x[column + 1], y[row + 1]}),
                            Rect::Between({u[column], v[row]}, {u[column + 1], v[row + 1]}), color);
        }
}

void BuildTiledImage(MeshBuilder& builder, const Rect& rect, const Sprite& sprite, float pixelsPerUnit, Color32 color) {
    builder.Clear();
    if (rect.Width <= 0 || rect.Height <= 0) return;
    // Tiles are widened where more than 64 would be needed: across 1000 units, a tile of 10
    // becomes 15.625. This limits the mesh to 64 by 64 quads.
    const Vector2 tile = glm::max(sprite.Area().Size() / pixelsPerUnit, rect.Size() / float(MostTiles));
    const Vector2 count = rect.Size() / tile;
    // The small tolerance keeps a rounding error, such as a count of 3.00001, from adding a
    // sliver.
    for (int row = 0; float(row) < count.y - 1e-4f; ++row)
        for (int column = 0; float(column) < count.x - 1e-4f; ++column) {
            const Vector2 start(column, row);
            // For a count of 2.5 the third tile gets a part of 0.5, which cuts its rectangle and
            // its texture alike.
            const Vector2 part = glm::min(count - start, Vector2(1));  // the last ones are cut off
            builder.AddQuad(Rect::Between(rect.Min() + start * tile, rect.Min() + (start + part) * tile),
                            Part(sprite.OuterUv(), {0, 0}, part), color);
        }
}

void BuildFilledImage(MeshBuilder& builder, const Rect& rect, const Rect& uv, const ImageFill& fill, Color32 color) {
    builder.Clear();
    const float amount = fill.Amount;
    if (amount <= 0) return;
    if (fill.Method == FillMethod::Horizontal || fill.Method == FillMethod::Vertical) {
        const bool across = fill.Method == FillMethod::Horizontal;
        const Vector2 shown = across ? Vector2(amount, 1) : Vector2(1, amount);
        // Any origin but 0 fills from the far side: an amount of 0.25 then shows 0.75 to 1.
        const Vector2 from = fill.Origin == 0 ? Vector2(0) : Vector2(1) - shown;
        builder.AddQuad(Part(rect, from, from + shown), Part(uv, from, from + shown), color);
        return;
    }
    const std::vector<Vector2> whole{{0, 0}, {1, 0}, {1, 1}, {0, 1}};
    if (amount >= 1) return AddShape(builder, rect, uv, whole, color);

    // The turn is cut into wedges of at most a quarter, which are convex.
    const Turn turn = TurnOf(fill);
    // Degrees to cover: a Radial180 fill at 0.75 turns 135, cut into wedges of 90 and 45.
    const float direction = fill.Clockwise ? -1 : 1, end = turn.Whole * amount;
    const auto ray = [&](float degrees) {
        const float angle = (turn.Start + direction * degrees) * std::numbers::pi_v<float> / 180;
        return Vector2(std::cos(angle), std::sin(angle));
    };
    for (float from = 0; from < end; from += 90) {
        Vector2 first = ray(from), last = ray(std::min(from + 90, end));
        // The clipping below expects the rays in counter-clockwise order, and a clockwise turn
        // yields them the other way round.
        if (fill.Clockwise) std::swap(first, last);
        // Left of the first ray and right of the last, hence the minus. Two such cuts describe a
        // wedge only below half a turn, which the steps of 90 ensure.
        const auto wedge = LeftOf(LeftOf(whole, turn.Centre, first), turn.Centre, -last);
        if (wedge.size() > 2) AddShape(builder, rect, uv, wedge, color);
    }
}
