#include "Elements/DocumentPainter.h"

#include "Elements/Element.h"
#include "Elements/ElementPainter.h"
#include "Elements/Panel.h"
#include "Text/TextEngine.h"

#include <algorithm>
#include <cmath>

#include <glm/matrix.hpp>

void DocumentPainter::Paint(Element& root, ElementImages& images) {
    Panel& panel = *root.GetPanel();
    // Letters that were drawn for another scale, or forgotten since, have to be drawn again.
    const bool isStale = panel.PixelsPerUnit() != _pixelsPerUnit || panel.Text().Edition() != _textEdition;
    if (!root._paint.IsChanged && !isStale) return;
    _pixelsPerUnit = panel.PixelsPerUnit();
    _textEdition = panel.Text().Edition();
    _images = &images;

    _mesh.Clear();
    _runs.clear();
    _clips.clear();
    Around around;
    for (const Element* above = root.Parent(); above; above = above->Parent()) around.Opacity *= above->Resolved().Opacity;
    if (root.Parent()) around.Transform = root.Parent()->WorldTransform();
    Visit(root, around);
    if (!_mesh.Parts.empty()) _mesh.Parts.back().IndexCount = std::uint32_t(_mesh.Indices.size()) - _mesh.Parts.back().FirstIndex;
}

void DocumentPainter::Visit(Element& element, const Around& outer) {
    auto& paint = element._paint;
    const Style& style = element.Resolved();
    if (!element.IsShown()) return;
    paint.IsChanged = false;
    Around around{outer.Transform * element.LocalTransform(), outer.Opacity * style.Opacity, outer.Clip};
    if (around.Opacity <= 0 || around.Transform.Determinant() == 0) return;

    if (style.Visibility == VisibilityStyle::Visible) {
        Panel& panel = *element.GetPanel();
        if (paint.IsDirty || paint.PixelsPerUnit != _pixelsPerUnit || paint.TextEdition != _textEdition) {
            paint.Quads.clear();
            ElementPainter painter(paint.Quads, style, element.Bounds().Size(), _pixelsPerUnit, panel.Text(), *_images);
            painter.DrawBox();
            element.Paint(painter);
            paint.IsDirty = false;
            paint.PixelsPerUnit = _pixelsPerUnit;
            paint.TextEdition = _textEdition;
        }
        for (const auto& quad : paint.Quads) Add(quad, around);
    }

    if (style.Overflow == OverflowStyle::Hidden) around.Clip = AddClip(element, around);
    for (const auto& child : element._children) Visit(*child, around);
}

int DocumentPainter::AddClip(const Element& element, const Around& around) {
    const Style& style = element.Resolved();
    const Rect bounds = element.Bounds();
    Rect area = around.Transform.Around({style.BorderLeft, style.BorderTop, bounds.Width - style.BorderLeft - style.BorderRight,
                                         bounds.Height - style.BorderTop - style.BorderBottom});
    float radius = std::min(style.RadiusTopLeft.Of(bounds.Height), std::min(bounds.Width, bounds.Height) / 2) - style.BorderLeft;
    if (around.Clip >= 0) {
        const auto& outer = _clips[std::size_t(around.Clip)];
        const Vector2 least = glm::max(area.Min(), outer.Area.Min()), most = glm::min(area.Max(), outer.Area.Max());
        if (least != area.Min() || most != area.Max()) radius = std::min(radius, outer.Radius);
        area = Rect::Between(least, glm::max(least, most));
    }
    _clips.push_back({area, std::max(radius, 0.0f)});
    return int(_clips.size()) - 1;
}

Vector2 DocumentPainter::Snapped(Vector2 point) const { return glm::round(point * _pixelsPerUnit) / _pixelsPerUnit; }

void DocumentPainter::Add(const ElementQuad& quad, const Around& around) {
    // Boxes need no picture, so they join whatever run they are in.
    if (_runs.empty() || _runs.back().Clip != around.Clip ||
        (quad.Image && _runs.back().Image && _runs.back().Image != quad.Image)) {
        const auto begin = std::uint32_t(_mesh.Indices.size());
        if (!_mesh.Parts.empty()) _mesh.Parts.back().IndexCount = begin - _mesh.Parts.back().FirstIndex;
        _mesh.Parts.push_back({begin, 0});
        _runs.push_back({nullptr, around.Clip});
    }
    if (quad.Image) _runs.back().Image = quad.Image;

    const bool isGlyph = quad.Is == ElementQuad::Kind::Glyph;
    // Whatever stands upright in its own size gets sharp edges on whole pixels.
    const bool isUpright = around.Transform.X == Vector2(1, 0) && around.Transform.Y == Vector2(0, 1);
    Rect place = quad.Place;
    if (isUpright) {
        const Vector2 origin = around.Transform.Origin;
        if (isGlyph) {
            const Vector2 moved = Snapped(origin + quad.Anchor) - origin - quad.Anchor;
            place.X += moved.x;
            place.Y += moved.y;
        } else
            place = Rect::Between(Snapped(origin + place.Min()) - origin, Snapped(origin + place.Max()) - origin);
    }

    const Vector2 half = place.Size() / 2.0f, centre = place.Centre();
    const float margin = isGlyph ? 0 : quad.Softness + 1 / _pixelsPerUnit;
    const auto first = std::uint32_t(_mesh.Positions.size());
    for (int corner = 0; corner < 4; ++corner) {
        const Vector2 side(corner == 1 || corner == 2 ? 1 : -1, corner >= 2 ? 1 : -1);
        const Vector2 from = side * (half + margin);
        const Vector2 across = half.x > 0 && half.y > 0 ? from / half : side;  // -1 to 1 over the box itself
        const auto& tint = quad.Tints[std::size_t(corner)];
        _mesh.Positions.emplace_back(around.Transform * (centre + from), 0);
        _mesh.Colours.push_back(ToColor32(WithAlpha(tint, tint.A * around.Opacity)));
        _mesh.Uvs[0].emplace_back(quad.Source.X + quad.Source.Width * (across.x + 1) / 2,
                                  quad.Source.Y + quad.Source.Height * (1 - across.y) / 2, from.x, from.y);
        _mesh.Uvs[1].emplace_back(half.x, half.y, quad.Softness, float(quad.Is));
        _mesh.Uvs[2].push_back(quad.Radii);
        _mesh.Uvs[3].push_back(quad.Border);
    }
    _mesh.AddTriangle(first, first + 1, first + 2);
    _mesh.AddTriangle(first + 2, first + 3, first);
}

void DocumentPainter::Show(DrawList& list, const Material& material, const Matrix4& place, int order) {
    const Matrix4 toPanel = glm::inverse(place);
    for (auto& clip : _clips) clip.FromWorld = toPanel;
    for (std::size_t i = 0; i < _runs.size(); ++i) {
        const auto& run = _runs[i];
        list.Add({.Mesh = &_mesh,
                  .Material = &material,
                  .Part = int(i),
                  .Place = place,
                  .Texture = run.Image.get(),
                  .Clip = run.Clip < 0 ? nullptr : &_clips[std::size_t(run.Clip)],
                  .Order = order,
                  .SortPoint = Vector3(place[3])});
    }
}
