/*
 * Turns a tree of elements into one mesh, cut into runs that share a picture and a clip, and hands
 * these to a DrawList. Paint first tries to rewrite the vertices of what changed in place; where
 * other quads, runs or clips would be needed, it builds the whole mesh anew. Visit carries
 * transform, opacity and clip down the tree and notes in each element what it was painted with, so
 * that unchanged branches can be skipped. Show only places the finished mesh, so Paint has to come
 * before it.
 */
#include "Elements/DocumentPainter.h"

#include "Elements/Element.h"
#include "Elements/ElementPainter.h"
#include "Elements/Panel.h"
#include "Text/TextEngine.h"

#include <algorithm>
#include <cmath>

#include <glm/matrix.hpp>

namespace {

constexpr float RoundingError = 0.002f;

Matrix4 MatrixOf(const ElementTransform& transform) {
    Matrix4 matrix(1);
    matrix[0] = Vector4(transform.X, 0, 0);
    matrix[1] = Vector4(transform.Y, 0, 0);
    matrix[3] = Vector4(transform.Origin, 0, 1);
    return matrix;
}

}  // namespace

void DocumentPainter::Paint(Element& root, ElementImages& images) {
    const Panel& panel = *root.GetPanel();
    // Letters that were drawn for another scale, or forgotten since, have to be drawn again.
    const bool isStale = panel.PixelsPerUnit() != _pixelsPerUnit || panel.Text().Edition() != _textEdition;
    if (!root._paint.IsChanged && !isStale) return;
    _pixelsPerUnit = panel.PixelsPerUnit();
    _textEdition = panel.Text().Edition();
    _images = &images;

    PaintSurroundings around;
    // Visit starts at the root and never meets the elements above it, so their opacity is gathered
    // here.
    for (const Element* above = root.Parent(); above; above = above->Parent()) around.Opacity *= above->Resolved().Opacity;
    _root = &root;
    _rootTransform = root.WorldTransform();
    // The whole pixels of the origin go into the matrix in Show, so that moving by whole pixels
    // leaves the vertices as they were. At 2 pixels per unit an origin of 10.3 gives an offset of
    // 10.5 and leaves -0.2 for the mesh.
    _offset = Snapped(_rootTransform.Origin);
    _rootTransform.Origin =
        Distance(_rootTransform.Origin, _offset) < RoundingError ? Vector2(0) : _rootTransform.Origin - _offset;

    _work = Work::Rewrite;
    // A rewrite that stops halfway has already cleared some marks and changed some vertices. That
    // doesn't matter, since the build ignores the marks and starts from an empty mesh.
    const bool isRewritten = !isStale && !root._paint.IsRearranged && Visit(root, around);
    if (isRewritten) return;

    _work = Work::Build;
    _mesh.Clear();
    _runs.clear();
    _clips.clear();
    Visit(root, around);
    // Append closes a run when the next one begins, so the last is closed here.
    if (!_mesh.Parts.empty()) _mesh.Parts.back().IndexCount = std::uint32_t(_mesh.Indices.size()) - _mesh.Parts.back().FirstIndex;
}

// False ends a rewrite that can't be done in place; a build always returns true.
bool DocumentPainter::Visit(Element& element, const PaintSurroundings& outer) {
    auto& paint = element._paint;
    const Style& style = element.Resolved();
    const bool isBuilding = _work == Work::Build;
    // This skips all the children too, so a change further down has to mark the elements above it
    // as well.
    if (!isBuilding && !paint.IsChanged && paint.Outer == outer) return true;

    PaintSurroundings around{&element == _root ? _rootTransform : outer.Transform * element.LocalTransform(),
                             outer.Opacity * style.Opacity, outer.Clip, outer.ClipArea, outer.ClipFrame};
    // An element that isn't drawn takes its children with it, whereas one that is merely not
    // visible holds back only its own quads.
    const bool isDrawn = element.IsShown() && around.Opacity > 0 && around.Transform.Determinant() != 0;
    const bool isSeen = isDrawn && style.Visibility == VisibilityStyle::Visible;
    const bool isClipping = isDrawn && style.Overflow == OverflowStyle::Hidden;
    const bool isAlike = isDrawn == paint.IsDrawn && isSeen == paint.IsSeen && isClipping == (paint.Clip >= 0);
    if (!isBuilding && !isAlike) return false;
    paint.Outer = outer;
    paint.IsDrawn = isDrawn;
    paint.IsSeen = isSeen;
    paint.IsChanged = paint.IsRearranged = false;
    if (isBuilding) paint.Clip = -1;
    if (!isDrawn) return true;

    if (isSeen) {
        // MakeQuads stands first because it has to run for a build too, where its answer doesn't
        // matter.
        if (!MakeQuads(element) && !isBuilding) return false;
        if (isBuilding) {
            paint.FirstVertex = _mesh.Positions.size();
            // Append only makes room; Write fills it, just as in a rewrite.
            for (const auto& quad : paint.Quads) Append(quad, around.Clip);
        }
        for (std::size_t i = 0; i < paint.Quads.size(); ++i) Write(paint.FirstVertex + 4 * i, paint.Quads[i], around);
        if (!isBuilding && !paint.Quads.empty()) _mesh.VerticesChanged({paint.FirstVertex, 4 * paint.Quads.size()});
    }

    if (isClipping) {
        if (isBuilding) {
            paint.Clip = int(_clips.size());
            _clips.emplace_back();
        }
        // The element's own quads and ClipOf still use the outer clip. Only the children get the
        // new one.
        const auto clip = ClipOf(element, around);
        _clips[std::size_t(paint.Clip)] = clip;
        around.Clip = paint.Clip;
        around.ClipArea = clip.Shown.Area;
        around.ClipFrame = clip.Frame;
    }
    return std::ranges::all_of(element._children, [&](const auto& child) { return Visit(*child, around); });
}

// False when the new ones don't fit in the place of the old.
bool DocumentPainter::MakeQuads(Element& element) {
    auto& paint = element._paint;
    if (!paint.IsDirty && paint.PixelsPerUnit == _pixelsPerUnit && paint.TextEdition == _textEdition) return true;
    const auto before = std::exchange(paint.Quads, {});
    ElementPainter painter(paint.Quads, element.Resolved(), element.Bounds().Size(), _pixelsPerUnit, element.GetPanel()->Text(),
                           *_images);
    painter.DrawBox();
    element.Paint(painter);
    paint.IsDirty = false;
    paint.PixelsPerUnit = _pixelsPerUnit;
    paint.TextEdition = _textEdition;
    // The same number of quads with the same pictures in the same order means that runs and
    // indices still hold. Places and colors may differ, as Write renews them.
    return std::ranges::equal(before, paint.Quads, {}, &ElementQuad::Image, &ElementQuad::Image);
}

DocumentPainter::ElementClip DocumentPainter::ClipOf(const Element& element, const PaintSurroundings& around) const {
    const Style& style = element.Resolved();
    const Rect bounds = element.Bounds();
    Rect area{style.BorderLeft, style.BorderTop, bounds.Width - style.BorderLeft - style.BorderRight,
              bounds.Height - style.BorderTop - style.BorderBottom};
    const float shorter = std::min(bounds.Width, bounds.Height);
    // The corner inside the border is tighter: a radius of 8 with a border of 2 leaves 6. A radius
    // below zero becomes zero at the end.
    float radius = std::min(style.RadiusTopLeft.Of(shorter), shorter / 2) - style.BorderLeft;
    if (around.Clip >= 0) {
        const auto& outer = _clips[std::size_t(around.Clip)];
        // Of one that is turned against this one, only the upright rectangle around it counts.
        const Rect limit = (around.Transform.Inverse() * outer.Frame).Around(outer.Shown.Area);
        const Vector2 least = glm::max(area.Min(), limit.Min()), most = glm::min(area.Max(), limit.Max());
        if (least != area.Min() || most != area.Max()) radius = std::min(radius, outer.Shown.Radius);
        // Where the two areas don't meet, this gives an empty one instead of one turned inside
        // out.
        area = Rect::Between(least, glm::max(least, most));
    }
    return {around.Transform, {area, std::max(radius, 0.0f)}};
}

Vector2 DocumentPainter::Snapped(Vector2 point) const { return glm::round(point * _pixelsPerUnit) / _pixelsPerUnit; }

// A new run starts with the first quad, with another clip, or when run and quad both have a
// picture and these differ. Quads with the pictures A, none, A, B make two runs, the first with
// three quads.
void DocumentPainter::Append(const ElementQuad& quad, int clip) {
    // Boxes need no picture, so they join whatever run they are in.
    if (_runs.empty() || _runs.back().Clip != clip || (quad.Image && _runs.back().Image && _runs.back().Image != quad.Image)) {
        const auto begin = std::uint32_t(_mesh.Indices.size());
        if (!_mesh.Parts.empty()) _mesh.Parts.back().IndexCount = begin - _mesh.Parts.back().FirstIndex;
        _mesh.Parts.push_back({begin, 0});
        _runs.push_back({nullptr, clip});
    }
    if (quad.Image) _runs.back().Image = quad.Image;

    const auto first = std::uint32_t(_mesh.Positions.size());
    _mesh.Positions.resize(first + 4);
    _mesh.Colors.resize(first + 4);
    for (auto& uvs : _mesh.Uvs) uvs.resize(first + 4);
    _mesh.AddTriangle(first, first + 1, first + 2);
    _mesh.AddTriangle(first + 2, first + 3, first);
}

void DocumentPainter::Write(std::size_t vertex, const ElementQuad& quad, const PaintSurroundings& around) {
    const bool isGlyph = quad.Is == ElementQuad::Kind::Glyph;
    // Whatever stands upright in its own size gets sharp edges on whole pixels.
    const bool isUpright = around.Transform.X == Vector2(1, 0) && around.Transform.Y == Vector2(0, 1);
    Rect place = quad.Place;
    if (isUpright) {
        const Vector2 origin = around.Transform.Origin;
        if (isGlyph) {
            // A glyph is moved by its anchor and keeps its size. Boxes have both corners snapped
            // instead, so their size can change by up to a pixel.
            const Vector2 moved = Snapped(origin + quad.Anchor) - origin - quad.Anchor;
            place.X += moved.x;
            place.Y += moved.y;
        } else
            place = Rect::Between(Snapped(origin + place.Min()) - origin, Snapped(origin + place.Max()) - origin);
    }

    const Vector2 half = place.Size() / 2.0f, centre = place.Centre();
    // Leaves room outside the box for a soft edge and one more pixel: a softness of 3 at 2 pixels
    // per unit gives 3.5.
    const float margin = isGlyph ? 0 : quad.Softness + 1 / _pixelsPerUnit;
    for (std::size_t corner = 0; corner < 4; ++corner, ++vertex) {
        const Vector2 side(corner == 1 || corner == 2 ? 1 : -1, corner >= 2 ? 1 : -1);
        const Vector2 from = side * (half + margin);
        // Goes beyond 1 in the margin: half a width of 10 with a margin of 1 gives 1.1. An empty
        // box would divide by zero, so it takes the plain corner.
        const Vector2 across = half.x > 0 && half.y > 0 ? from / half : side;  // -1 to 1 over the box itself
        const auto& tint = quad.Tints[corner];
        _mesh.Positions[vertex] = Vector3(around.Transform * (centre + from), 0);
        _mesh.Colors[vertex] = ToColor32(WithAlpha(tint, tint.A * around.Opacity));
        // Places grow downwards and texture coordinates upwards, hence the 1 - across.y.
        _mesh.Uvs[0][vertex] = {quad.Source.X + quad.Source.Width * (across.x + 1) / 2,
                                quad.Source.Y + quad.Source.Height * (1 - across.y) / 2, from.x, from.y};
        _mesh.Uvs[1][vertex] = {half.x, half.y, quad.Softness, float(quad.Is)};
        _mesh.Uvs[2][vertex] = quad.Radii;
        _mesh.Uvs[3][vertex] = quad.Border;
    }
}

void DocumentPainter::Show(DrawList& list, const Material& material, const Matrix4& place, int order) {
    const Matrix4 moved = place * MatrixOf({.Origin = _offset}), toMesh = glm::inverse(moved);
    // Leads from the world back to the mesh and then into the clip's own frame, where its area is
    // upright.
    for (auto& clip : _clips) clip.Shown.FromWorld = MatrixOf(clip.Frame.Inverse()) * toMesh;
    for (std::size_t i = 0; i < _runs.size(); ++i) {
        const auto& run = _runs[i];
        list.Add({.Mesh = &_mesh,
                  .Material = &material,
                  .Part = int(i),
                  .Place = moved,
                  .Texture = run.Image.get(),
                  .Clip = run.Clip < 0 ? nullptr : &_clips[std::size_t(run.Clip)].Shown,
                  .Order = order,
                  .SortPoint = Vector3(place[3])});
    }
}
