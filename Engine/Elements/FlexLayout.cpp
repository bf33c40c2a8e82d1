#include "Elements/FlexLayout.h"

#include "Elements/Element.h"

#include <cmath>
#include <span>

namespace {

constexpr float Unknown = -1;       // a parent's size while it is still being found
constexpr float Tolerance = 0.01f;  // sums of widths miss round numbers by a hair, which must not break a line

struct AxisStyle {
    const StyleLength &Size, &Min, &Max, &Start, &End, &MarginStart, &MarginEnd, &PaddingStart, &PaddingEnd;
    float BorderStart, BorderEnd;
};
AxisStyle Along(const Style& s, int axis) {
    if (axis == 0)
        return {s.Width,       s.MinWidth,    s.MaxWidth,     s.Left,       s.Right,      s.MarginLeft,
                s.MarginRight, s.PaddingLeft, s.PaddingRight, s.BorderLeft, s.BorderRight};
    return {s.Height,       s.MinHeight,  s.MaxHeight,     s.Top,       s.Bottom,      s.MarginTop,
            s.MarginBottom, s.PaddingTop, s.PaddingBottom, s.BorderTop, s.BorderBottom};
}

bool IsKnown(const StyleLength& length, float whole) { return !length.IsAuto && (length.Percent == 0 || whole != Unknown); }
float Known(const StyleLength& length, float whole) { return IsKnown(length, whole) ? length.Of(whole) : 0; }

float Clamped(const AxisStyle& style, float size, float whole) {
    if (IsKnown(style.Max, whole)) size = std::min(size, style.Max.Of(whole));
    if (IsKnown(style.Min, whole)) size = std::max(size, style.Min.Of(whole));
    return std::max(size,
                    Known(style.PaddingStart, whole) + Known(style.PaddingEnd, whole) + style.BorderStart + style.BorderEnd);
}

bool IsRow(const Style& style) { return style.Direction == FlexDirection::Row || style.Direction == FlexDirection::RowReverse; }
bool IsReversed(const Style& style) {
    return style.Direction == FlexDirection::ColumnReverse || style.Direction == FlexDirection::RowReverse;
}

}  // namespace

struct FlexLayout::Item {
    Element* Child;
    const Style* Look;
    FlexAlign Align;
    Vector2 Size{0, 0};  // by axis, 0 across and 1 down
    Vector2 MarginStart{0, 0}, MarginEnd{0, 0};
    float Basis = 0, Min = 0;  // along the main axis
    float Place[2] = {0, 0};
    bool IsSettled = false;

    float Outer(int axis) const { return Size[axis] + MarginStart[axis] + MarginEnd[axis]; }
};

struct FlexLayout::Line {
    std::span<Item> Items;
    float Depth = 0;  // along the cross axis

    float Length(int main) const {
        float length = 0;
        for (const auto& item : Items) length += item.Outer(main);
        return length;
    }

    // Grows or shrinks the items to fill the room. Those that meet a limit are settled, and the others share what is left.
    void Flex(int main, float room) {
        const bool grows = Length(main) < room;
        for (auto& item : Items) item.IsSettled = false;
        for (std::size_t round = 0; round < Items.size(); ++round) {
            float left = room, shares = 0;
            for (const auto& item : Items) {
                left -= item.MarginStart[main] + item.MarginEnd[main] + (item.IsSettled ? item.Size[main] : item.Basis);
                if (!item.IsSettled) shares += grows ? item.Look->Grow : item.Look->Shrink * item.Basis;
            }
            if (shares <= 0 || std::abs(left) < Tolerance) return;
            if (grows) shares = std::max(shares, 1.0f);
            bool isDone = true;
            for (auto& item : Items) {
                if (item.IsSettled) continue;
                const float share = grows ? item.Look->Grow : item.Look->Shrink * item.Basis;
                const float wanted = item.Basis + left * share / shares;
                item.Size[main] = std::max(Clamped(Along(*item.Look, main), wanted, room), item.Min);
                item.IsSettled = std::abs(item.Size[main] - wanted) > Tolerance;
                isDone &= !item.IsSettled;
            }
            if (isDone) return;
        }
    }
};

void FlexLayout::Run(Element& top, Vector2 size) { Place(top, {0, 0, size.x, size.y}, size); }

// The size that an element wants in the room, its own size and limits considered.
Vector2 FlexLayout::Measure(Element& element, LayoutRooms rooms, Vector2 parent) {
    const Style& style = element.Resolved();
    for (int axis = 0; axis < 2; ++axis) {
        const auto along = Along(style, axis);
        if (rooms[axis].IsExact()) continue;
        if (IsKnown(along.Size, parent[axis]))
            rooms[axis] = LayoutRoom::Exactly(Clamped(along, along.Size.Of(parent[axis]), parent[axis]));
        else if (IsKnown(along.Max, parent[axis]))
            rooms[axis] = LayoutRoom::AtMost(std::min(rooms[axis].Limit(), along.Max.Of(parent[axis])));
    }

    auto& layout = element._layout;
    for (int i = 0; i < layout.MeasuredCount; ++i)
        if (const auto& known = layout.Measured[std::size_t(i)]; known.Rooms == rooms && known.Parent == parent)
            return known.Size;

    Vector2 size = Arrange(element, rooms, parent, false);
    for (int axis = 0; axis < 2; ++axis) {
        if (rooms[axis].IsExact()) continue;
        const float wanted = Clamped(Along(style, axis), size[axis], parent[axis]);
        if (axis == 0 && wanted > size.x) size = Arrange(element, {LayoutRoom::Exactly(wanted), rooms[1]}, parent, false);
        size[axis] = wanted;
    }

    layout.Measured[layout.NextMeasured] = {rooms, parent, size};
    layout.NextMeasured = std::uint8_t((layout.NextMeasured + 1) % layout.Measured.size());
    layout.MeasuredCount = std::uint8_t(std::min<std::size_t>(layout.MeasuredCount + 1u, layout.Measured.size()));
    return size;
}

void FlexLayout::Place(Element& element, const Rect& bounds, Vector2 parent) {
    auto& layout = element._layout;
    if (layout.Bounds != bounds) {
        if (layout.Bounds.Size() != bounds.Size()) element._paint.IsDirty = true;
        layout.Bounds = bounds;
        element.PlacementChanged();
    }
    if (layout.ToldBounds != bounds && !element._handlers.empty()) _moved.push_back(element.shared_from_this());
    if (!layout.IsDirty && layout.PlacedSize == bounds.Size() && layout.PlacedParent == parent) return;
    Arrange(element, {LayoutRoom::Exactly(bounds.Width), LayoutRoom::Exactly(bounds.Height)}, parent, true);
    layout.PlacedSize = bounds.Size();
    layout.PlacedParent = parent;
    layout.IsDirty = false;
}

Vector2 FlexLayout::Arrange(Element& element, const LayoutRooms& rooms, Vector2 parent, bool places) {
    const Style& style = element.Resolved();
    const int main = IsRow(style) ? 0 : 1, cross = 1 - main;

    Vector2 insetStart, inset, whole;  // whole: what the children's percentages count from
    LayoutRooms inner = rooms;
    for (int axis = 0; axis < 2; ++axis) {
        const auto along = Along(style, axis);
        insetStart[axis] = Known(along.PaddingStart, parent.x) + along.BorderStart;
        inset[axis] = insetStart[axis] + Known(along.PaddingEnd, parent.x) + along.BorderEnd;
        inner[axis].Size = std::max(rooms[axis].Size - inset[axis], 0.0f);
        whole[axis] = rooms[axis].IsExact() ? inner[axis].Size : Unknown;
    }

    const Vector2 own = element.Measure(inner[0].Limit() + Tolerance).value_or(Vector2(0));

    std::vector<Item> items;
    for (const auto& child : element._children) {
        const Style& look = child->Resolved();
        if (look.Display == DisplayStyle::None || look.Position == PositionStyle::Absolute) continue;
        Item item{child.get(), &look, look.AlignSelf == FlexAlign::Auto ? style.AlignItems : look.AlignSelf};
        for (int axis = 0; axis < 2; ++axis) {
            item.MarginStart[axis] = Known(Along(look, axis).MarginStart, whole.x);
            item.MarginEnd[axis] = Known(Along(look, axis).MarginEnd, whole.x);
        }
        items.push_back(item);
    }

    // The room of one item; a stretched one fills a container of known depth.
    const auto roomAcross = [&](const Item& item) {
        const float limit = inner[cross].Limit() - item.MarginStart[cross] - item.MarginEnd[cross];
        const auto along = Along(*item.Look, cross);
        if (inner[cross].Binding == LayoutRoom::Kind::Free) return LayoutRoom();
        const bool fills =
            item.Align == FlexAlign::Stretch && inner[cross].IsExact() && style.Wrap == FlexWrap::NoWrap && along.Size.IsAuto;
        return fills ? LayoutRoom::Exactly(Clamped(along, limit, whole[cross])) : LayoutRoom::AtMost(limit);
    };

    for (auto& item : items) {
        const auto along = Along(*item.Look, main);
        if (IsKnown(item.Look->Basis, whole[main]))
            item.Basis = item.Look->Basis.Of(whole[main]);
        else if (IsKnown(along.Size, whole[main]))
            item.Basis = along.Size.Of(whole[main]);
        else {
            LayoutRooms room;
            room[cross] = roomAcross(item);
            // A column is as high as it needs to be; texts in a row wrap at its end.
            if (main == 0 && inner[0].Binding != LayoutRoom::Kind::Free)
                room[0] = LayoutRoom::AtMost(inner[0].Size - item.MarginStart.x - item.MarginEnd.x);
            item.Basis = Measure(*item.Child, room, whole)[main];
            if (main == 1 && item.Look->Overflow == OverflowStyle::Visible && along.Min.IsAuto) item.Min = item.Basis;
        }
        item.Size[main] = Clamped(along, item.Basis, whole[main]);
    }

    std::vector<Line> lines;
    for (std::size_t begin = 0; begin < items.size();) {
        std::size_t end = begin;
        for (float length = 0; end < items.size(); ++end) {
            length += items[end].Outer(main);
            if (style.Wrap == FlexWrap::Wrap && end > begin && length > inner[main].Limit() + Tolerance) break;
        }
        lines.push_back({std::span(items).subspan(begin, end - begin)});
        begin = end;
    }

    float length = own[main];
    for (const auto& line : lines) length = std::max(length, line.Length(main));
    length = inner[main].IsExact() ? inner[main].Size : std::min(length, inner[main].Limit());

    float depth = 0;
    for (auto& line : lines) {
        line.Flex(main, length);
        for (auto& item : line.Items) {
            LayoutRooms room;
            room[main] = LayoutRoom::Exactly(item.Size[main]);
            room[cross] = roomAcross(item);
            item.Size[cross] = Measure(*item.Child, room, whole)[cross];
            line.Depth = std::max(line.Depth, item.Outer(cross));
        }
        if (style.Wrap == FlexWrap::NoWrap && inner[cross].IsExact()) line.Depth = inner[cross].Size;
        depth += line.Depth;
    }
    depth = inner[cross].IsExact() ? inner[cross].Size : std::max(depth, own[cross]);

    Vector2 size;
    size[main] = length + inset[main];
    size[cross] = depth + inset[cross];
    if (!places) return size;

    float down = insetStart[cross];
    for (auto& line : lines) {
        float left = length - line.Length(main), along = insetStart[main], between = 0;
        int springs = 0;  // margins that take up what is left
        for (const auto& item : line.Items)
            springs += Along(*item.Look, main).MarginStart.IsAuto + Along(*item.Look, main).MarginEnd.IsAuto;
        const float spring = springs > 0 ? std::max(left, 0.0f) / float(springs) : 0;
        const auto count = float(line.Items.size());
        if (springs == 0) {
            if (style.Justify == FlexJustify::Centre)
                along += left / 2;
            else if (style.Justify == FlexJustify::End)
                along += left;
            else if (style.Justify == FlexJustify::SpaceBetween && count > 1)
                between = std::max(left, 0.0f) / (count - 1);
            else if (style.Justify == FlexJustify::SpaceAround)
                between = std::max(left, 0.0f) / count, along += between / 2;
        }
        for (auto& item : line.Items) {
            const auto lengthwise = Along(*item.Look, main), across = Along(*item.Look, cross);
            if (item.Align == FlexAlign::Stretch && across.Size.IsAuto && !across.MarginStart.IsAuto && !across.MarginEnd.IsAuto)
                item.Size[cross] = Clamped(across, line.Depth - item.MarginStart[cross] - item.MarginEnd[cross], whole[cross]);
            along += item.MarginStart[main] + (lengthwise.MarginStart.IsAuto ? spring : 0);
            item.Place[main] = along;
            along += item.Size[main] + item.MarginEnd[main] + (lengthwise.MarginEnd.IsAuto ? spring : 0) + between;

            const float spare = line.Depth - item.Outer(cross);
            const bool isPushed = across.MarginStart.IsAuto, isPulled = across.MarginEnd.IsAuto;
            const bool isCentred = item.Align == FlexAlign::Centre || (isPushed && isPulled);
            item.Place[cross] = down + item.MarginStart[cross];
            if (isCentred)
                item.Place[cross] += spare / 2;
            else if (isPushed || (item.Align == FlexAlign::End && !isPulled))
                item.Place[cross] += spare;
        }
        down += line.Depth;
    }

    for (const auto& item : items) {
        Rect bounds{item.Place[0], item.Place[1], item.Size.x, item.Size.y};
        if (IsReversed(style)) (main == 0 ? bounds.X : bounds.Y) = size[main] - item.Place[main] - item.Size[main];
        Place(*item.Child, bounds, whole);
    }
    for (const auto& child : element._children)
        if (const Style& look = child->Resolved(); look.Display != DisplayStyle::None && look.Position == PositionStyle::Absolute)
            PlaceAbsolute(*child, style, size);
    return size;
}

void FlexLayout::PlaceAbsolute(Element& element, const Style& container, Vector2 size) {
    const Style& style = element.Resolved();
    const Vector2 border(container.BorderLeft, container.BorderTop);
    const Vector2 whole = size - border - Vector2(container.BorderRight, container.BorderBottom);
    LayoutRooms rooms;
    Vector2 margins;
    for (int axis = 0; axis < 2; ++axis) {
        const auto along = Along(style, axis);
        margins[axis] = Known(along.MarginStart, whole.x) + Known(along.MarginEnd, whole.x);
        const float left = whole[axis] - Known(along.Start, whole[axis]) - Known(along.End, whole[axis]) - margins[axis];
        if (along.Size.IsAuto && !along.Start.IsAuto && !along.End.IsAuto)
            rooms[axis] = LayoutRoom::Exactly(Clamped(along, left, whole[axis]));
        else if (axis == 0)
            rooms[axis] = LayoutRoom::AtMost(left);
    }
    const Vector2 wanted = Measure(element, rooms, whole);

    Vector2 place;
    for (int axis = 0; axis < 2; ++axis) {
        const auto along = Along(style, axis);
        const float spare = whole[axis] - wanted[axis] - margins[axis];
        float start = 0;
        if (!along.Start.IsAuto)
            start = along.Start.Of(whole[axis]);
        else if (!along.End.IsAuto)
            start = spare - along.End.Of(whole[axis]);
        else {
            // Without a place of its own it lies where an only child would.
            const bool isMain = axis == (IsRow(container) ? 0 : 1);
            const auto align = style.AlignSelf == FlexAlign::Auto ? container.AlignItems : style.AlignSelf;
            const bool isCentred = isMain ? container.Justify == FlexJustify::Centre : align == FlexAlign::Centre;
            const bool isLast = isMain ? container.Justify == FlexJustify::End : align == FlexAlign::End;
            start = isCentred ? spare / 2 : isLast ? spare : 0;
        }
        place[axis] = border[axis] + start + Known(along.MarginStart, whole.x);
    }
    Place(element, {place.x, place.y, wanted.x, wanted.y}, whole);
}
