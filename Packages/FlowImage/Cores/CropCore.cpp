/*
 * Lays the sprite's whole picture over the area at its own aspect, then cuts the sprite's
 * triangles down to that area. OnPopulateMesh gets the picture's rectangle from PlacePicture, maps
 * the triangles' corners into it and passes them to a TriangleClipper, which adds the remains to
 * the builder. Positions and texture coordinates are cut by the same fraction, so the image
 * doesn't shift at the cut edges.
 */
#include "FlowImage/Cores/CropCore.h"

#include "Display/Texture.h"
#include "FlowImage/Geometry/PlaneMaths.h"

namespace {

struct PositionUV {
    Vector2 Position, Uv;
};

// Cuts triangles to a rectangle, one side after the other, and adds what is left.
struct TriangleClipper {
    using Triangle = std::array<PositionUV, 3>;

    MeshBuilder& Builder;
    Rect Area;
    Color32 VertexColor;

    // A triangle that only touches a side from outside is discarded too, as it would leave nothing
    // but flat remains.
    bool CanDiscard(const Triangle& triangle) const {
        return std::ranges::any_of(std::array{0, 1}, [&](int axis) {
            const auto [least, most] =
                std::minmax({triangle[0].Position[axis], triangle[1].Position[axis], triangle[2].Position[axis]});
            return most <= Area.Min()[axis] || least >= Area.Max()[axis];
        });
    }

    // The sides in their order: left, right, bottom, top.
    void Clip(const Triangle& triangle, int side = 0) const {
        if (side == 4) return Add(triangle);
        const int axis = side / 2;
        const bool isMax = side % 2 == 1;
        const float plane = (isMax ? Area.Max() : Area.Min())[axis];
        const auto isOutside = [&](const PositionUV& corner) { return isMax == (corner.Position[axis] >= plane); };
        const auto split = [&](const PositionUV& from, const PositionUV& to) {
            // The two ends lie on different sides of the plane, so they differ on this axis. From
            // -1 to 3 with the plane at 0, part is 0.25.
            const float part = InverseLerp(from.Position[axis], to.Position[axis], plane);
            return PositionUV{Mix(from.Position, to.Position, part), Mix(from.Uv, to.Uv, part)};
        };

        if (std::ranges::none_of(triangle, isOutside)) return Clip(triangle, side + 1);
        // Looks for the outside corner that follows an inside one, so the winding survives
        // whichever corner is cut. With all three outside none matches, and nothing is added.
        for (int first = 0; first < 3; ++first) {
            const PositionUV &a = triangle[first], &b = triangle[(first + 1) % 3], &c = triangle[(first + 2) % 3];
            if (!isOutside(a) || isOutside(c)) continue;
            if (isOutside(b)) return Clip({split(a, c), split(b, c), c}, side + 1);
            // Two corners inside leave a quad, which goes on as two triangles.
            Clip({split(a, b), b, split(a, c)}, side + 1);
            return Clip({split(a, c), b, c}, side + 1);
        }
    }

    void Add(const Triangle& triangle) const {
        const int first = Builder.VertexCount();
        for (const PositionUV& corner : triangle) Builder.AddVertex(corner.Position, VertexColor, corner.Uv);
        Builder.AddTriangle(first, first + 1, first + 2);
    }
};

// The fraction of the picture that goes to the middle of the frame: the focus region's own middle while only that is visible,
// and ever nearer the picture's middle as more of it is.
float CentreOnHotspot(float min, float max, float visible) {
    // Widens the region to the visible width without leaving the picture. For a region from 0.5 to
    // 0.9 with 0.7 visible, spare is 0.5, the window runs from 0.25 to 0.95 and its middle is 0.6.
    const float spare = InverseLerp(max - min, 1, visible);
    return (Mix(min, 0, spare) + Mix(max, 1, spare)) / 2;
}

}  // namespace

void CropCore::OnPopulateMesh(MeshBuilder& builder, const ShapeFill& fill) {
    const Sprite* sprite = fill.Sprite;
    const Rect& area = fill.Area;
    if (!sprite || sprite->Area().Width <= 0 || sprite->Area().Height <= 0 || area.Width <= 0 || area.Height <= 0) return;

    const Rect picture = PlacePicture(*sprite, area);
    const auto corner = [&](std::size_t index) {
        const auto vertex = sprite->Triangles()[index];
        // Vertices are measured from the pivot, so the pivot's own fraction is added to count from
        // the picture's corner.
        const Vector2 fraction = sprite->Vertices()[vertex] / sprite->Size() + sprite->Pivot() / sprite->Area().Size();
        return PositionUV{PointIn(picture, fraction), sprite->Uvs()[vertex]};
    };
    const TriangleClipper clipper{builder, area, fill.VertexColor()};
    for (std::size_t first = 0; first + 2 < sprite->Triangles().size(); first += 3) {
        const TriangleClipper::Triangle triangle{corner(first), corner(first + 1), corner(first + 2)};
        if (!clipper.CanDiscard(triangle)) clipper.Clip(triangle);
    }
}

// Where the whole picture would lie: it covers the area, and overflows it on at most one axis.
Rect CropCore::PlacePicture(const Sprite& sprite, const Rect& area) const {
    Vector2 original = sprite.Area().Size();
    if (ImageOriginalSize.x >= 1 && ImageOriginalSize.y >= 1)
        original *= ImageOriginalSize / Vector2(sprite.Texture()->Width(), sprite.Texture()->Height());
    // Compares the aspects by cross-multiplying. A 400 by 200 picture in a 100 by 100 area gives
    // 20000, so it overflows on x and becomes 200 wide.
    const float widerBy = original.x * area.Height - original.y * area.Width;
    if (widerBy == 0) return area;

    const int axis = widerBy > 0 ? 0 : 1, other = 1 - axis;
    Vector2 size = area.Size(), min = area.Min();
    size[axis] = size[other] * original[axis] / original[other];
    min[axis] = area.Centre()[axis] -
                size[axis] * CentreOnHotspot(CropRect.Min()[axis], CropRect.Max()[axis], area.Size()[axis] / size[axis]);
    return Rect::Between(min, min + size);
}
