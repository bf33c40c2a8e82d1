// Draws one arrow. The shader needs only the path, how much of it shows, and where the head is.
#pragma once
#include "Board/BoardArrowPath.h"
#include "Scene/Component.h"

class MeshRenderer;

enum class BoardArrowHeadStyle { Solid, Chevron };
enum class BoardArrowSorting { SpriteOrder, Depth };

class BoardArrowView final : public Component {
public:
    void SetPath(std::span<const Vector2> points);  // up to four
    void SetStyle(Color fill, Color outline);
    void SetProgress(float progress);  // 0 shows nothing, 1 the whole arrow
    void SetSortingOrder(int order);

private:
    void Rebuild();

    Ref<MeshRenderer> _renderer;
    // Lengths in squares.
    float _strokeWidth = 0.14f, _headSize = 0.34f, _headStrokeWidth = 0.14f;
    BoardArrowHeadStyle _headStyle = BoardArrowHeadStyle::Chevron;
    float _cornerRadius = 0.18f, _outlineWidth = 0.05f;
    BoardArrowSorting _sorting = BoardArrowSorting::SpriteOrder;

    BoardArrowPath _path;
    float _progress = 1;
    Color _fillColor = Color::White, _outlineColor = Color::White;

public:
    using Serialised = Members<BoardArrowView, &BoardArrowView::_renderer, &BoardArrowView::_strokeWidth,
                               &BoardArrowView::_headSize, &BoardArrowView::_headStrokeWidth, &BoardArrowView::_headStyle,
                               &BoardArrowView::_cornerRadius, &BoardArrowView::_outlineWidth, &BoardArrowView::_sorting>;
};
