/*
 * Shows an arrow on a single quad and hands its shape to the material as properties. SetPath,
 * SetStyle and SetProgress store their part and call Rebuild, which works out quad, head and
 * visible length afresh from all of them. They can therefore come in any order, and a new path
 * keeps the progress already set.
 */
#include "Board/BoardArrowView.h"

#include "Display/MeshRenderer.h"
#include "Maths/Numbers.h"
#include "Scene/SceneObject.h"

void BoardArrowView::SetPath(std::span<const Vector2> points) {
    _path = BoardArrowPath(points, _cornerRadius);
    Rebuild();
}

void BoardArrowView::SetStyle(Color fill, Color outline) {
    _fillColor = fill;
    _outlineColor = outline;
    Rebuild();
}

void BoardArrowView::SetProgress(float progress) {
    _progress = Clamp01(progress);
    Rebuild();
}

// The order is not stored, so a call without a renderer or under another sorting mode has no
// effect.
void BoardArrowView::SetSortingOrder(int order) {
    const auto renderer = _renderer.Lock();
    if (renderer && _sorting == BoardArrowSorting::SpriteOrder) renderer->SetSortingOrder(order);
}

void BoardArrowView::Rebuild() {
    const auto renderer = _renderer.Lock();
    if (!renderer) return;
    const auto points = _path.Points();
    const float visible = points.size() < 2 ? 0 : _path.Length() * _progress;
    // Has to come before points[0] is read: a path of fewer than two points has visible length 0
    // and returns here, so an empty one is never indexed.
    renderer->SetEnabled(visible >= BoardArrowPath::MinExtent);
    if (!renderer->IsEnabled()) return;

    // The quad covers the path, with room for the head and the outline.
    Vector2 min = points[0], max = points[0];
    // Measures the whole path, not just the visible part, so the quad stays put while the arrow
    // grows.
    for (const Vector2& point : points) {
        min = glm::min(min, point);
        max = glm::max(max, point);
    }
    const Vector2 centre = (min + max) * 0.5f;
    // Doubled to leave the same margin on both sides: a head of 0.3, stroke of 0.1 and outline of
    // 0.02 give 0.74, or 0.37 a side.
    const float room = 2 * (_headSize + std::max(_strokeWidth, _headStrokeWidth) / 2 + _outlineWidth);
    const Vector2 canvas = glm::max(max - min + Vector2(room), Vector2(BoardArrowPath::MinExtent));
    GetTransform().SetLocalPosition({centre, 0});
    GetTransform().SetLocalScale({canvas, 1});

    // A short arrow must not be thicker than it is long.
    const float headSize = std::min(_headSize, visible);
    const auto tip = _path.TipAt(visible);
    std::vector<Vector4> places;
    // Fills all MaxPoints entries by repeating the last point; _PointCount tells how many are
    // real. Places are relative to the quad's centre, as is the head below.
    for (int i = 0; i < BoardArrowPath::MaxPoints; ++i)
        places.emplace_back(points[std::min<std::size_t>(i, points.size() - 1)] - centre, 0, 0);

    PropertyBlock block;
    block.SetVectors("_Points", std::move(places));
    block.SetFloat("_PointCount", static_cast<float>(points.size()));
    block.SetVector("_CanvasSize", {canvas, 0, 0});
    // Capped by the head size, which is itself capped by the visible length, so the shaft starts
    // thin as well.
    block.SetFloat("_StrokeWidth", std::min(_strokeWidth, headSize));
    block.SetFloat("_HeadSize", headSize);
    block.SetFloat("_HeadStrokeWidth", std::min(_headStrokeWidth, headSize));
    block.SetFloat("_HeadStyle", static_cast<float>(_headStyle));
    block.SetFloat("_CornerRadius", _cornerRadius);
    block.SetFloat("_OutlineWidth", _outlineWidth);
    block.SetFloat("_RevealLength", visible);
    block.SetVector("_Head", {tip.Place - centre, tip.Direction});
    block.SetColor("_FillColor", _fillColor);
    block.SetColor("_OutlineColor", _outlineColor);
    renderer->SetBlock(block);
}
