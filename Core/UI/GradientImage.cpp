/*
 * Draws a rectangle, or an ellipse for the radial type, whose vertices carry the gradient's two
 * end colors multiplied by the graphic's own color. The gradient is the source of truth: each mesh
 * reads its ends anew, and setting one end writes a new gradient from both. Setters mark the
 * vertices dirty, and OnPopulateMesh later does the work with the help of CornerColors.
 */
#include "UI/GradientImage.h"

#include "Canvas/MeshBuilder.h"
#include "Maths/Numbers.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

namespace {

constexpr int RimSegments = 32;
constexpr float Pi = std::numbers::pi_v<float>;

}  // namespace

void GradientImage::SetTexture(std::shared_ptr<Texture> texture) {
    if (texture == GetTexture()) return;
    _texture = std::move(texture);
    // The texture is not part of the vertices, so more than these must be renewed.
    SetAllDirty();
}

void GradientImage::SetGradientType(GradientType type) {
    if (std::exchange(_gradientType, type) != type) SetVerticesDirty();
}

void GradientImage::SetGradient(Gradient gradient) {
    _gradient = std::move(gradient);
    ReadEnds();
    SetVerticesDirty();
}

void GradientImage::SetTopColor(Color color) {
    // Fetches the other end before the gradient is replaced; otherwise a bottom color from a file
    // would be lost to the default black.
    ReadAuthoredEnds();
    _topColor = color;
    UseEnds();
}
void GradientImage::SetBottomColor(Color color) {
    ReadAuthoredEnds();
    _bottomColor = color;
    UseEnds();
}

void GradientImage::SetAngle(float degrees) {
    if (Approximately(degrees, _angle)) return;
    _angle = degrees;
    SetVerticesDirty();
}

void GradientImage::SetUseGradient(bool use) {
    if (std::exchange(_useGradient, use) != use) SetVerticesDirty();
}

// Position 0 is the bottom color and 1 the top one; stops between them are not drawn.
void GradientImage::ReadEnds() {
    _bottomColor = _gradient.At(0);
    _topColor = _gradient.At(1);
}

// A gradient from a file reaches the two colors only with the first mesh, which may not have been built yet.
void GradientImage::ReadAuthoredEnds() {
    if (_gradient != Gradient()) ReadEnds();
}

void GradientImage::UseEnds() {
    _gradient = Gradient::Between(_bottomColor, _topColor);
    SetVerticesDirty();
}

std::array<Color, 4> GradientImage::CornerColors(const Rect& rect) const {
    const Color bottom = _bottomColor, top = _topColor;
    switch (_gradientType) {
        case GradientType::Horizontal:
            // Left takes the bottom color and right the top one.
            return {bottom, bottom, top, top};
        case GradientType::Diagonal:
            return {bottom, Mix(bottom, top, 0.5f), top, Mix(bottom, top, 0.5f)};
        case GradientType::Custom: {
            const float angle = _angle * Pi / 180;
            // Half the rectangle's size, weighted by the direction. Adding or subtracting its
            // parts gives how far each corner lies along the angle, which runs from the right (0)
            // to upwards (90).
            const Vector2 along = Vector2(std::cos(angle), std::sin(angle)) * rect.Size() * 0.5f;
            const std::array ways{-along.x - along.y, -along.x + along.y, along.x + along.y, along.x - along.y};
            // Scaling by the outermost corners makes them reach the pure end colors at any angle.
            // At 45 degrees on 200 x 100 the ways are about -106, -35, 106 and 35, which gives
            // shares of 0, 1/3, 1 and 2/3. An empty rectangle has equal ways and takes the bottom
            // color.
            const auto [least, most] = std::ranges::minmax(ways);
            std::array<Color, 4> corners;
            for (std::size_t i = 0; i < 4; ++i)
                corners[i] = Mix(bottom, top, most == least ? 0 : Clamp01((ways[i] - least) / (most - least)));
            return corners;
        }
        default:
            return {bottom, top, top, bottom};
    }
}

void GradientImage::OnPopulateMesh(MeshBuilder& builder) {
    builder.Clear();
    ReadEnds();
    const Rect rect = PixelAdjustedRect();
    // Goes through Color32 so that the gradient is multiplied by the same rounded color that the
    // plain quad gets.
    const Color tint = ToColor(ToColor32(GetColor()));

    if (_useGradient && _gradientType == GradientType::Radial) {
        builder.AddVertex(rect.Centre(), ToColor32(_topColor * tint), {0.5f, 0.5f});
        // Runs to 32 inclusive: the last rim point repeats the first, so the fan closes without
        // wrapping an index. Together with the centre that makes 34 vertices and 32 triangles.
        for (int i = 0; i <= RimSegments; ++i) {
            const float angle = 2 * Pi * float(i) / RimSegments;
            const Vector2 way = Vector2(std::cos(angle), std::sin(angle)) * 0.5f;
            // The rim touches the middle of each side and leaves the corners empty. On 200 x 100,
            // step 0 lies 100 to the right of the centre and step 8 lies 50 above it.
            builder.AddVertex(rect.Centre() + rect.Size() * way, ToColor32(_bottomColor * tint), Vector2(0.5f) + way);
        }
        for (int i = 2; i <= RimSegments + 1; ++i) builder.AddTriangle(0, i - 1, i);
        return;
    }

    builder.AddQuad(rect, {0, 0, 1, 1}, ToColor32(GetColor()));
    if (!_useGradient) return;
    const auto colors = CornerColors(rect);
    // Needs the quad's vertices 0 to 3 in the order of CornerColors. They have these numbers
    // because the builder was cleared first.
    for (int i = 0; i < 4; ++i) {
        CanvasVertex corner = builder.GetVertex(i);
        corner.Color = ToColor32(colors[std::size_t(i)] * tint);
        builder.SetVertex(i, corner);
    }
}
