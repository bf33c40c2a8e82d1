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
    Item(Element* child, const Style* look) : Child(child), Look(look) {}

    Element* Child;
    const Style* Look;
    FlexAlign Align{};
    Vector2 Size{0, 0};  // by axis, 0 across and 1 down
    Vector2 MarginStart{0, 0}, MarginEnd{0, 0};
    float Basis = 0, Min = 0;  // along the main axis
    float Baseline = 0;        // below the top of its margin, if it is aligned by that
    Vector2 Place{0, 0};
    bool IsSettled = false;

    float Outer(int axis) const { return Size[axis] + MarginStart[axis] + MarginEnd[axis]; }
};

struct FlexLayout::Line {
    std::span<Item> Items;
    float Depth = 0;  // along the cross axis
    float Baseline = 0;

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

// One element with the room that it got, while its children are arranged in it.
class FlexLayout::Container {
public:
    Container(FlexLayout& layout, Element& element, const LayoutRooms& rooms, Vector2 parent)
        : _layout(layout), _element(element), _style(element.Resolved()), _inner(rooms) {
        for (int axis = 0; axis < 2; ++axis) {
            const auto along = Along(_style, axis);
            _insetStart[axis] = Known(along.PaddingStart, parent.x) + along.BorderStart;
            _inset[axis] = _insetStart[axis] + Known(along.PaddingEnd, parent.x) + along.BorderEnd;
            _inner[axis].Size = std::max(rooms[axis].Size - _inset[axis], 0.0f);
            _whole[axis] = rooms[axis].IsExact() ? _inner[axis].Size : Unknown;
        }
    }

    // Sizes all items, then the container itself.
    Vector2 Fit() {
        CollectItems();
        for (auto& item : _items) FindBasis(item);
        BreakLines();

        const Vector2 own = _element.Measure(_inner[0].Limit() + Tolerance).value_or(Vector2(0));
        float length = own[_main], depth = 0;
        for (const auto& line : _lines) length = std::max(length, line.Length(_main));
        length = _inner[_main].IsExact() ? _inner[_main].Size : std::min(length, _inner[_main].Limit());
        for (auto& line : _lines) {
            FitLine(line, length);
            depth += line.Depth;
        }
        _size[_main] = length + _inset[_main];
        _size[_cross] = (_inner[_cross].IsExact() ? _inner[_cross].Size : std::max(depth, own[_cross])) + _inset[_cross];
        return _size;
    }

    void PlaceItems() {
        float down = _insetStart[_cross];
        for (auto& line : _lines) {
            Spread(line);
            for (auto& item : line.Items) Align(item, line, down);
            down += line.Depth;
        }
        for (const auto& item : _items) {
            Rect bounds{item.Place.x, item.Place.y, item.Size.x, item.Size.y};
            if (IsReversed(_style)) (_main == 0 ? bounds.X : bounds.Y) = _size[_main] - item.Place[_main] - item.Size[_main];
            _layout.Place(*item.Child, bounds, _whole);
        }
    }

private:
    void CollectItems() {
        for (const auto& child : _element._children) {
            const Style& look = child->Resolved();
            if (look.Display == DisplayStyle::None || look.Position == PositionStyle::Absolute) continue;
            auto& item = _items.emplace_back(child.get(), &look);
            item.Align = look.AlignSelf == FlexAlign::Auto ? _style.AlignItems : look.AlignSelf;
            for (int axis = 0; axis < 2; ++axis) {
                item.MarginStart[axis] = Known(Along(look, axis).MarginStart, _whole.x);
                item.MarginEnd[axis] = Known(Along(look, axis).MarginEnd, _whole.x);
            }
        }
    }

    // A stretched item fills a container of known depth.
    LayoutRoom RoomAcross(const Item& item) const {
        const auto& room = _inner[_cross];
        if (room.Binding == LayoutRoom::Kind::Free) return {};
        const auto along = Along(*item.Look, _cross);
        const float limit = room.Size - item.MarginStart[_cross] - item.MarginEnd[_cross];
        const bool fills =
            item.Align == FlexAlign::Stretch && room.IsExact() && _style.Wrap == FlexWrap::NoWrap && along.Size.IsAuto;
        return fills ? LayoutRoom::Exactly(Clamped(along, limit, _whole[_cross])) : LayoutRoom::AtMost(limit);
    }

    // The length from which the item grows or shrinks.
    void FindBasis(Item& item) {
        const auto along = Along(*item.Look, _main);
        const float whole = _whole[_main];
        if (IsKnown(item.Look->Basis, whole))
            item.Basis = item.Look->Basis.Of(whole);
        else if (IsKnown(along.Size, whole))
            item.Basis = along.Size.Of(whole);
        else {
            LayoutRooms room;
            room[_cross] = RoomAcross(item);
            // A column is as high as it needs to be; texts in a row wrap at its end.
            if (_main == 0 && _inner[0].Binding != LayoutRoom::Kind::Free)
                room[0] = LayoutRoom::AtMost(_inner[0].Size - item.MarginStart.x - item.MarginEnd.x);
            item.Basis = _layout.Measure(*item.Child, room, _whole)[_main];
            if (_main == 1 && item.Look->Overflow == OverflowStyle::Visible && along.Min.IsAuto) item.Min = item.Basis;
        }
        item.Size[_main] = Clamped(along, item.Basis, whole);
    }

    void BreakLines() {
        for (std::size_t begin = 0; begin < _items.size();) {
            std::size_t end = begin;
            for (float length = 0; end < _items.size(); ++end) {
                length += _items[end].Outer(_main);
                if (_style.Wrap == FlexWrap::Wrap && end > begin && length > _inner[_main].Limit() + Tolerance) break;
            }
            _lines.push_back({std::span(_items).subspan(begin, end - begin)});
            begin = end;
        }
    }

    void FitLine(Line& line, float length) {
        line.Flex(_main, length);
        for (auto& item : line.Items) {
            LayoutRooms room;
            room[_main] = LayoutRoom::Exactly(item.Size[_main]);
            room[_cross] = RoomAcross(item);
            item.Size[_cross] = _layout.Measure(*item.Child, room, _whole)[_cross];
            if (_cross == 1 && item.Align == FlexAlign::Baseline)
                item.Baseline = item.MarginStart.y + BaselineOf(*item.Child).value_or(item.Size.y);
            line.Baseline = std::max(line.Baseline, item.Baseline);
        }
        for (const auto& item : line.Items) line.Depth = std::max(line.Depth, Drop(item, line) + item.Outer(_cross));
        if (_style.Wrap == FlexWrap::NoWrap && _inner[_cross].IsExact()) line.Depth = _inner[_cross].Size;
    }

    // How far an item hangs below the line's top, so that its text stands on the same line as the others'.
    static float Drop(const Item& item, const Line& line) {
        return item.Align == FlexAlign::Baseline ? line.Baseline - item.Baseline : 0;
    }

    // Along the line: what is left goes to automatic margins, or where the container wants it.
    void Spread(Line& line) {
        const float left = _size[_main] - _inset[_main] - line.Length(_main), spare = std::max(left, 0.0f);
        const auto count = float(line.Items.size());
        int springs = 0;
        for (const auto& item : line.Items)
            springs += Along(*item.Look, _main).MarginStart.IsAuto + Along(*item.Look, _main).MarginEnd.IsAuto;

        float at = _insetStart[_main], between = 0;
        if (springs == 0) {
            if (_style.Justify == FlexJustify::Centre) at += left / 2;
            if (_style.Justify == FlexJustify::End) at += left;
            if (_style.Justify == FlexJustify::SpaceBetween && count > 1) between = spare / (count - 1);
            if (_style.Justify == FlexJustify::SpaceAround) between = spare / count;
            if (_style.Justify == FlexJustify::SpaceAround) at += between / 2;
        }
        for (auto& item : line.Items) {
            const auto along = Along(*item.Look, _main);
            at += item.MarginStart[_main] + (along.MarginStart.IsAuto ? spare / float(springs) : 0);
            item.Place[_main] = at;
            at += item.Size[_main] + item.MarginEnd[_main] + (along.MarginEnd.IsAuto ? spare / float(springs) : 0) + between;
        }
    }

    // Across the line.
    void Align(Item& item, const Line& line, float top) {
        const auto across = Along(*item.Look, _cross);
        const bool isPushed = across.MarginStart.IsAuto, isPulled = across.MarginEnd.IsAuto;
        if (item.Align == FlexAlign::Stretch && across.Size.IsAuto && !isPushed && !isPulled)
            item.Size[_cross] = Clamped(across, line.Depth - item.MarginStart[_cross] - item.MarginEnd[_cross], _whole[_cross]);

        const float spare = line.Depth - item.Outer(_cross);
        item.Place[_cross] = top + Drop(item, line) + item.MarginStart[_cross];
        if (item.Align == FlexAlign::Centre || (isPushed && isPulled))
            item.Place[_cross] += spare / 2;
        else if (isPushed || (item.Align == FlexAlign::End && !isPulled))
            item.Place[_cross] += spare;
    }

    FlexLayout& _layout;
    Element& _element;
    const Style& _style;
    const int _main = IsRow(_style) ? 0 : 1, _cross = 1 - _main;
    LayoutRooms _inner;  // within border and padding
    Vector2 _insetStart{0, 0}, _inset{0, 0};
    Vector2 _whole{0, 0};  // what the children's percentages count from
    Vector2 _size{0, 0};
    std::vector<Item> _items;
    std::vector<Line> _lines;
};

Vector2 FlexLayout::Arrange(Element& element, const LayoutRooms& rooms, Vector2 parent, bool places) {
    Container container(*this, element, rooms, parent);
    const Vector2 size = container.Fit();
    if (!places) return size;
    container.PlaceItems();
    for (const auto& child : element._children)
        if (const Style& look = child->Resolved(); look.Display != DisplayStyle::None && look.Position == PositionStyle::Absolute)
            PlaceAbsolute(*child, element.Resolved(), size);
    return size;
}

std::optional<float> FlexLayout::BaselineOf(const Element& element) {
    const Style& style = element.Resolved();
    auto baseline = element.Baseline();
    for (const auto& child : element._children) {
        const Style& look = child->Resolved();
        if (baseline && !IsRow(style)) break;  // only the first of a column counts
        if (look.Display == DisplayStyle::None || look.Position == PositionStyle::Absolute) continue;
        const auto below = BaselineOf(*child);
        if (!below && !IsRow(style)) break;
        if (below) baseline = std::max(baseline.value_or(0), look.MarginTop.Pixels + *below);
    }
    if (!baseline) return {};
    return style.BorderTop + style.PaddingTop.Pixels + *baseline;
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
