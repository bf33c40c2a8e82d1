/*
 * Arranges the shown children of an object in a grid or a stack. Setters go through Change, which
 * asks Canvases for a layout pass, and LayOut does the work then, or at once through Rebuild. Both
 * LayOut methods first measure the children, then resize their own rectangle if they fit their
 * content, and only then share out the room, since that is read from the new size. Place turns the
 * result into anchors, size and position.
 */
#include "Canvas/LayoutGroup.h"

#include "Canvas/Canvases.h"
#include "Maths/Numbers.h"
#include "Runtime/Engine.h"

#include <ranges>

namespace {

// Relies on the order of ChildAlignment: with a room of 60, Start gives 0, Middle 30 and End 60.
float Shift(ChildAlignment alignment, float room) { return room * float(int(alignment)) / 2; }

template <class Group, class T>
void Change(Group& group, T& field, const T& value) {
    if (field == value) return;
    field = value;
    group.SetLayoutDirty();
}

}  // namespace

void LayoutGroup::SetLayoutDirty() {
    if (IsActive()) GetEngine().Get<Canvases>().LayOutLater(*this);
}

void LayoutGroup::Rebuild(SceneObject& top) {
    for (LayoutGroup* group : top.FindAllBelow<LayoutGroup>() | std::views::reverse)
        if (group->IsActive()) group->LayOut();
}

std::vector<RectTransform*> LayoutGroup::ShownChildren() const {
    std::vector<RectTransform*> shown;
    for (const SceneObject* child : Object().Children())
        if (auto* rect = child->IsActiveSelf() ? child->Find<RectTransform>() : nullptr) shown.push_back(rect);
    return shown;
}

// Both anchors sit in the parent's upper left corner, so the size delta is the whole size. A
// corner of (10, 20), a size of (100, 50) and a centred pivot give the place (60, -45).
void LayoutGroup::Place(RectTransform& child, Vector2 corner, Vector2 size) const {
    const Vector2 upperLeft{0, 1};
    if (child.AnchorMin() != upperLeft || child.AnchorMax() != upperLeft) child.SetAnchors(upperLeft, upperLeft);
    child.SetSizeDelta(size);
    const Vector2 place{corner.x + size.x * child.Pivot().x, -corner.y - size.y * (1 - child.Pivot().y)};
    if (child.AnchoredPosition() != place) child.SetAnchoredPosition(place);
}

void GridLayout::SetCellSize(Vector2 size) { Change(*this, _cellSize, size); }
void GridLayout::SetSpacing(Vector2 spacing) { Change(*this, _spacing, spacing); }
void GridLayout::SetPadding(const Sides& padding) { Change(*this, _padding, padding); }
void GridLayout::SetColumns(int columns) { Change(*this, _columns, columns); }
void GridLayout::SetFitsContent(bool fits) { Change(*this, _fitsContent, fits); }

void GridLayout::LayOut() {
    const auto children = ShownChildren();
    const int count = int(children.size());
    auto& own = RectTransform::Of(Object());
    const Vector2 frame{_padding.Left + _padding.Right, _padding.Top + _padding.Bottom};
    const Vector2 step = _cellSize + _spacing;
    // The last cell needs no spacing, hence one is added to the width: 320 with cells of 100 and
    // gaps of 10 gives 330 / 110 = 3. The 0.001 keeps rounding from losing a column that fits
    // exactly.
    const int fitting = step.x > 0 ? ToWhole((own.Size().x - frame.x + _spacing.x + 0.001f) / step.x) : count;
    // At least one column, since the next line divides by it.
    const int columns = std::clamp(_columns > 0 ? _columns : fitting, 1, std::max(1, count));
    const int rows = (count + columns - 1) / columns;
    if (_fitsContent) own.SetSize(frame + Vector2(columns, rows) * step - (count > 0 ? _spacing : step));

    for (int i = 0; i < count; ++i) {
        // The last row may be shorter: with 7 children in 3 columns, child 6 gets 7 - 6 = 1, and
        // its row is aligned by that width.
        const int inRow = std::min(columns, count - i / columns * columns);
        const float room = own.Size().x - frame.x - (float(inRow) * step.x - _spacing.x);
        const Vector2 cell(i % columns, i / columns);
        Place(*children[std::size_t(i)], Vector2(_padding.Left + Shift(_alignment, room), _padding.Top) + cell * step, _cellSize);
    }
}

void StackLayout::SetHorizontal(bool horizontal) { Change(*this, _horizontal, horizontal); }
void StackLayout::SetSpacing(float spacing) { Change(*this, _spacing, spacing); }
void StackLayout::SetPadding(const Sides& padding) { Change(*this, _padding, padding); }
void StackLayout::SetFitsContent(bool fits) { Change(*this, _fitsContent, fits); }

void StackLayout::LayOut() {
    const auto children = ShownChildren();
    const int along = _horizontal ? 0 : 1, across = 1 - along;
    Vector2 content{0, 0};
    for (const RectTransform* child : children) {
        // The first child brings no spacing: three of 50 with gaps of 10 make 170.
        content[along] += child->Size()[along] + (child == children.front() ? 0 : _spacing);
        content[across] = std::max(content[across], child->Size()[across]);
    }
    auto& own = RectTransform::Of(Object());
    const Vector2 frame{_padding.Left + _padding.Right, _padding.Top + _padding.Bottom};
    if (_fitsContent) own.SetSize(content + frame);

    const float room = own.Size()[across] - frame[across];
    Vector2 corner{_padding.Left, _padding.Top};
    for (RectTransform* child : children) {
        // Copied before Place, which may change the anchors and with them the child's size.
        const Vector2 size = child->Size();
        Vector2 place = corner;
        place[across] += Shift(_alignment, room - size[across]);
        Place(*child, place, size);
        corner[along] += size[along] + _spacing;
    }
}
