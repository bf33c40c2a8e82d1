/*
 * Sizes and places a tree of elements by the rules of flexbox. Place stores an element's bounds
 * and, unless nothing changed, has Arrange build a Container, which sizes the children with Fit
 * and hands each its bounds through Place again. Measure uses the same Arrange without placing,
 * and keeps its results in the element's layout. Both shortcuts rely on an element being
 * invalidated when it or something below it changes. While a size is still being found,
 * percentages of it count as not given.
 */
#include "Elements/FlexLayout.h"

#include "Elements/Element.h"

#include <cmath>
#include <span>
#include <utility>

namespace {

constexpr float Unknown = -1;       // a parent's size while it is still being found
constexpr float Tolerance = 0.01f;  // sums of widths miss round numbers by a hair, which must not break a line

// One axis of a style, so that the same code serves rows and columns. It holds references and must
// not outlive the style. Along fills it by position, so the order of the fields there and here has
// to match.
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

// Pixels are known even if the parent's size isn't. Without this check a percentage would be taken
// from the -1 that stands for unknown.
bool IsKnown(const StyleLength& length, float whole) { return !length.IsAuto && (length.Percent == 0 || whole != Unknown); }
float Known(const StyleLength& length, float whole) { return IsKnown(length, whole) ? length.Of(whole) : 0; }

// Border and padding. Percentages of padding and margins count from the parent's width on both axes.
float InsetStart(const AxisStyle& style, Vector2 parent) { return style.BorderStart + Known(style.PaddingStart, parent.x); }
float InsetEnd(const AxisStyle& style, Vector2 parent) { return style.BorderEnd + Known(style.PaddingEnd, parent.x); }
float Insets(const AxisStyle& style, Vector2 parent) { return InsetStart(style, parent) + InsetEnd(style, parent); }
float Margins(const AxisStyle& style, Vector2 parent) {
    return Known(style.MarginStart, parent.x) + Known(style.MarginEnd, parent.x);
}

// The maximum is applied before the minimum, so the minimum wins if they conflict: 200 with a
// maximum of 100 and a minimum of 120 gives 120. Sizes include border and padding, so the result
// can't be smaller than these.
float Clamped(const Style& style, int axis, float size, Vector2 parent) {
    const auto along = Along(style, axis);
    if (IsKnown(along.Max, parent[axis])) size = std::min(size, along.Max.Of(parent[axis]));
    if (IsKnown(along.Min, parent[axis])) size = std::max(size, along.Min.Of(parent[axis]));
    return std::max(size, Insets(along, parent));
}

// How far "left", "top", "right" and "bottom" move an element that isn't absolute.
float RelativeOffset(const AxisStyle& style, float whole) {
    // If both sides are given, the start wins. An end of 10 moves the element by -10, away from
    // that side.
    return style.Start.IsAuto ? -Known(style.End, whole) : Known(style.Start, whole);
}

bool IsInFlow(const Style& style) { return style.Display != DisplayStyle::None && style.Position != PositionStyle::Absolute; }
bool IsRow(const Style& style) { return style.Direction == FlexDirection::Row || style.Direction == FlexDirection::RowReverse; }
bool IsReversed(const Style& style) {
    return style.Direction == FlexDirection::ColumnReverse || style.Direction == FlexDirection::RowReverse;
}

}  // namespace

// A child in the flow, for the duration of one Arrange. CollectItems sets its margins, FindBasis
// its basis and first length, FitLine its final length and depth, and PlaceItems its place. Each
// step reads what the earlier ones left.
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
    float Correction = 0;  // by how much its limits changed the size that flexing gave it
    bool IsFrozen = false;

    float Outer(int axis) const { return Size[axis] + MarginStart[axis] + MarginEnd[axis]; }
    // Shrinking is weighted by the basis, so that long items give up more: of 30 too much, items
    // of 200 and 100 with equal Shrink lose 20 and 10.
    float Share(bool grows) const { return grows ? Look->Grow : Look->Shrink * Basis; }
};

// The span points into the container's items, so no item may be added once the lines are made.
struct FlexLayout::Line {
    std::span<Item> Items;
    float Gaps = 0;   // between all its items together
    float Depth = 0;  // along the cross axis
    float Baseline = 0;

    float Length(int main) const {
        float length = Gaps;
        for (const auto& item : Items) length += item.Outer(main);
        return length;
    }

    // Grows or shrinks the items to fill the room. Those that meet a limit are frozen, and the others share what is left.
    void Flex(int main, float room, Vector2 parent) {
        // Decided once, from the sizes with their limits applied, and kept for all rounds even if
        // freezing changes what is left.
        const bool grows = Length(main) < room;
        for (auto& item : Items) item.IsFrozen = item.Share(grows) == 0;
        // Every round that goes on freezes at least one more item, so as many rounds as items are
        // enough.
        for (std::size_t round = 0; round < Items.size(); ++round) {
            float left = room - Gaps, shares = 0, correction = 0;
            for (const auto& item : Items) {
                // Items not yet frozen start again from their basis in each round, not from what
                // the last round gave them.
                left -= item.MarginStart[main] + item.MarginEnd[main] + (item.IsFrozen ? item.Size[main] : item.Basis);
                if (!item.IsFrozen) shares += item.Share(grows);
            }
            if (shares <= 0) return;
            // Grow factors that add up to less than 1 fill only that part of the room: a single
            // item with 0.5 and 100 left takes 50.
            if (grows) shares = std::max(shares, 1.0f);
            if (std::abs(left) < Tolerance) left = 0;
            for (auto& item : Items) {
                if (item.IsFrozen) continue;
                const float wanted = item.Basis + left * item.Share(grows) / shares;
                item.Size[main] = Clamped(*item.Look, main, std::max(wanted, item.Min), parent);
                correction += item.Correction = item.Size[main] - wanted;
            }
            if (std::abs(correction) < Tolerance) return;
            // Only items whose limits pushed in the direction of the total are frozen. Three items
            // with basis 0 and Grow 1 in a room of 300 each want 100; if one may be at most 50, it
            // is frozen there, and the next round gives the others 125.
            for (auto& item : Items) item.IsFrozen |= item.Correction * correction > 0;
        }
    }
};

// The top element gets the whole size whatever its own width and height say, and its percentages
// count from that size too.
void FlexLayout::Run(Element& top, Vector2 size) { Place(top, {0, 0, size.x, size.y}, size); }

// The size that an element wants in the room, its own size and limits considered.
Vector2 FlexLayout::Measure(Element& element, LayoutConstraints constraints, Vector2 parent) {
    const Style& style = element.Resolved();
    for (int axis = 0; axis < 2; ++axis) {
        const auto along = Along(style, axis);
        // An exact size was already decided by the container, for example by flexing, and takes
        // precedence over the element's own width or height.
        if (constraints[axis].IsExact()) continue;
        if (IsKnown(along.Size, parent[axis]))
            constraints[axis] = LayoutConstraint::Exactly(Clamped(style, axis, along.Size.Of(parent[axis]), parent));
        else if (IsKnown(along.Max, parent[axis]))
            constraints[axis] = LayoutConstraint::AtMost(std::min(constraints[axis].Limit(), along.Max.Of(parent[axis])));
    }

    auto& layout = element._layout;
    // The lookup comes after the element's own size was worked in. An element with a width of 100
    // thus finds the same entry whether it was offered 300 or unlimited room, if the rest is
    // equal.
    for (int i = 0; i < layout.MeasuredCount; ++i)
        if (const auto& known = layout.Measured[std::size_t(i)]; known.Constraints == constraints && known.Parent == parent)
            return known.Size;

    Vector2 size = Arrange(element, constraints, parent, false);
    for (int axis = 0; axis < 2; ++axis) {
        if (constraints[axis].IsExact()) continue;
        const float wanted = Clamped(style, axis, size[axis], parent);
        // A minimum can make the element wider than its content asked for. Text may then need
        // fewer lines, so the height is found again at the new width, before the next turn of the
        // loop limits it.
        if (axis == 0 && wanted > size.x)
            size = Arrange(element, {LayoutConstraint::Exactly(wanted), constraints[1]}, parent, false);
        size[axis] = wanted;
    }

    // The entries are used in a ring: when all four are taken, the next result replaces the
    // oldest.
    layout.Measured[layout.NextMeasured] = {constraints, parent, size};
    layout.NextMeasured = std::uint8_t((layout.NextMeasured + 1) % layout.Measured.size());
    layout.MeasuredCount = std::uint8_t(std::min<std::size_t>(layout.MeasuredCount + 1u, layout.Measured.size()));
    return size;
}

void FlexLayout::Place(Element& element, const Rect& bounds, Vector2 parent) {
    auto& layout = element._layout;
    if (layout.Bounds != bounds) {
        // Quads are stored relative to the element's own corner, so a mere move doesn't make them
        // again.
        if (layout.Bounds.Size() != bounds.Size()) element._paint.IsDirty = true;
        layout.Bounds = bounds;
        element.PlacementChanged();
    }
    // Compared with the bounds last reported, not the last placed, so that an element that came
    // back to where it was isn't listed.
    if (layout.ReportedBounds != bounds && !element._handlers.empty()) _moved.push_back(element.shared_from_this());
    // This skips everything below as well. The parent's size has to match too, since percentages
    // of padding count from it even if the element's own size stays the same.
    if (!layout.IsDirty && layout.PlacedSize == bounds.Size() && layout.PlacedParent == parent) return;
    Arrange(element, {LayoutConstraint::Exactly(bounds.Width), LayoutConstraint::Exactly(bounds.Height)}, parent, true);
    layout.PlacedSize = bounds.Size();
    layout.PlacedParent = parent;
    layout.IsDirty = false;
}

// One element with the space that it got, while its children are arranged in it.
class FlexLayout::Container {
public:
    Container(FlexLayout& layout, Element& element, const LayoutConstraints& constraints, Vector2 parent)
        : _layout(layout), _element(element), _style(element.Resolved()), _inner(constraints) {
        // Exactly 200 with 20 of border and padding leaves 180 inside, and children's percentages
        // count from that. At most 200 also leaves 180 as the limit, but percentages stay unknown
        // because the final size isn't fixed yet.
        for (int axis = 0; axis < 2; ++axis) {
            _insetStart[axis] = InsetStart(Along(_style, axis), parent);
            _inset[axis] = Insets(Along(_style, axis), parent);
            _inner[axis].Size = std::max(constraints[axis].Size - _inset[axis], 0.0f);
            _whole[axis] = constraints[axis].IsExact() ? _inner[axis].Size : Unknown;
        }
    }

    // Sizes all items, then the container itself.
    Vector2 Fit() {
        // The order matters: bases need the margins, and breaking lines needs the lengths that
        // come from the bases.
        CollectItems();
        for (auto& item : _items) FindBasis(item);
        BreakLines();

        // The element's own content, such as a text, is measured beside its children and sets a
        // lower bound where the container's size isn't exact. It is given the inner width even if
        // the main axis is vertical.
        const Vector2 own = _element.Measure(_inner[0].Limit()).value_or(Vector2(0));
        float length = own[_main], depth = GapsBetween(_lines.size(), _cross);
        for (const auto& line : _lines) length = std::max(length, line.Length(_main));
        // All lines flex to this one length. Lines of 120 and 80 in a room of at most 100 give
        // 100, so the first shrinks, while the second may grow.
        length = _inner[_main].IsExact() ? _inner[_main].Size : std::min(length, _inner[_main].Limit());
        for (auto& line : _lines) {
            FitLine(line, length);
            depth += line.Depth;
        }
        _size[_main] = length + _inset[_main];
        _size[_cross] = (_inner[_cross].IsExact() ? _inner[_cross].Size : std::max(depth, own[_cross])) + _inset[_cross];
        return _size;
    }

    // Needs Fit first, for the container's size and the depth of its lines. Items in the flow come
    // before absolute children, which take no room in any line.
    void PlaceItems() {
        float down = _insetStart[_cross];
        for (auto& line : _lines) {
            Spread(line);
            for (auto& item : line.Items) Align(item, line, down);
            down += line.Depth + _gap[_cross];
        }
        for (const auto& item : _items) {
            // The offset is added after the lines are laid out, so it moves the item without
            // shifting its neighbours.
            const Vector2 offset(RelativeOffset(Along(*item.Look, 0), _whole.x), RelativeOffset(Along(*item.Look, 1), _whole.y));
            const Vector2 place = item.Place + offset;
            _layout.Place(*item.Child, {place.x, place.y, item.Size.x, item.Size.y}, _whole);
        }
        for (const auto& child : _element._children)
            if (const Style& look = child->Resolved(); look.Display != DisplayStyle::None && !IsInFlow(look))
                PlaceAbsolute(*child);
    }

private:
    // The check for more than one also keeps the unsigned subtraction from wrapping when there are
    // no items. Three items with a gap of 10 have 20 between them.
    float GapsBetween(std::size_t count, int axis) const { return count > 1 ? float(count - 1) * _gap[axis] : 0; }
    FlexAlign AlignOf(const Style& child) const {
        return child.AlignSelf == FlexAlign::Auto ? _style.AlignItems : child.AlignSelf;
    }

    // A size of its own or an automatic margin across the line takes precedence over stretching.
    bool Stretches(const Item& item) const {
        const auto across = Along(*item.Look, _cross);
        return item.Align == FlexAlign::Stretch && across.Size.IsAuto && !across.MarginStart.IsAuto && !across.MarginEnd.IsAuto;
    }

    void CollectItems() {
        for (const auto& child : _element._children) {
            const Style& look = child->Resolved();
            if (!IsInFlow(look)) continue;
            auto& item = _items.emplace_back(child.get(), &look);
            item.Align = AlignOf(look);
            for (int axis = 0; axis < 2; ++axis) {
                // Automatic margins count as 0 until the leftover room is known; Spread and Align
                // deal with them then.
                item.MarginStart[axis] = Known(Along(look, axis).MarginStart, _whole.x);
                item.MarginEnd[axis] = Known(Along(look, axis).MarginEnd, _whole.x);
            }
        }
    }

    // A stretched item fills a container of known depth.
    LayoutConstraint CrossConstraint(const Item& item) const {
        const auto& room = _inner[_cross];
        if (room.Mode == LayoutConstraint::Kind::Free) return {};
        const float limit = room.Size - item.MarginStart[_cross] - item.MarginEnd[_cross];
        // In a wrapping container the item fills its line, not the container, so stretching has to
        // wait for Align. Otherwise a depth of 100 with margins of 10 on both sides gives exactly
        // 80.
        const bool fills = Stretches(item) && room.IsExact() && _style.Wrap == FlexWrap::NoWrap;
        return fills ? LayoutConstraint::Exactly(Clamped(*item.Look, _cross, limit, _whole)) : LayoutConstraint::AtMost(limit);
    }

    // The length from which the item grows or shrinks.
    void FindBasis(Item& item) {
        const auto along = Along(*item.Look, _main);
        const float whole = _whole[_main];
        // The flex basis comes first, then the width or height, and only without either is the
        // content measured.
        if (IsKnown(item.Look->Basis, whole))
            item.Basis = item.Look->Basis.Of(whole);
        else if (IsKnown(along.Size, whole))
            item.Basis = along.Size.Of(whole);
        else {
            LayoutConstraints room;
            room[_cross] = CrossConstraint(item);
            // A column is as high as it needs to be; texts in a row wrap at its end.
            if (_main == 0 && _inner[0].Mode != LayoutConstraint::Kind::Free)
                room[0] = LayoutConstraint::AtMost(_inner[0].Size - item.MarginStart.x - item.MarginEnd.x);
            item.Basis = _layout.Measure(*item.Child, room, _whole)[_main];
            // An item in a column doesn't shrink below its content unless it clips or has a
            // minimum height of its own. For rows, KeepWordsWhole sets this floor.
            if (_main == 1 && item.Look->Overflow == OverflowStyle::Visible && along.Min.IsAuto) item.Min = item.Basis;
        }
        item.Basis = std::max(item.Basis, Insets(along, _whole));
        // The limits go into the size but not into the basis, because Flex shares out the room
        // from the unlimited basis and applies the limits itself.
        item.Size[_main] = Clamped(*item.Look, _main, item.Basis, _whole);
    }

    void BreakLines() {
        for (std::size_t begin = 0; begin < _items.size();) {
            std::size_t end = begin;
            for (float length = 0; end < _items.size(); ++end) {
                length += _items[end].Outer(_main) + (end > begin ? _gap[_main] : 0);
                // The first item of a line stays even if it is too long; otherwise the line would
                // be empty and the loop wouldn't advance. With 300 of room and a gap of 10, items
                // of 100 reach 100, 210 and 320, so the third starts a new line.
                if (_style.Wrap == FlexWrap::Wrap && end > begin && length > _inner[_main].Limit() + Tolerance) break;
            }
            _lines.push_back({std::span(_items).subspan(begin, end - begin), GapsBetween(end - begin, _main)});
            begin = end;
        }
    }

    // In a row that is too full, items stop shrinking where their words would break. If the row is too narrow even for that, the
    // widest words break rather than run over its end.
    void KeepWordsWhole(Line& line, float length) {
        // Becomes the length of the line with every item shrunk to its floor. Items that don't
        // shrink stay in it at full size.
        float needed = line.Length(0);
        for (auto& item : line.Items) {
            if (item.Look->Shrink == 0) continue;
            // A width or minimum width from the style replaces the floor by words, and Min stays
            // 0. The floor is also capped at the current size, so that it can't make an item
            // wider.
            if (item.Look->Width.IsAuto && item.Look->MinWidth.IsAuto)
                item.Min = std::min(_layout.MinContentWidth(*item.Child, _whole), item.Size.x);
            needed -= item.Size.x - item.Min;
        }
        // In a room of 100, two items of 120 with floors of 80 and 50 still need 130. The wider
        // floor is given up, 50 remain, and the loop ends: the first may now break its words, the
        // second keeps its 50.
        while (needed > length + Tolerance) {
            auto& widest = *std::ranges::max_element(line.Items, {}, &Item::Min);
            if (widest.Min == 0) return;
            needed -= std::exchange(widest.Min, 0);
        }
    }

    void FitLine(Line& line, float length) {
        // This has to come before Flex, which reads the floors.
        if (_main == 0 && line.Length(0) > length + Tolerance) KeepWordsWhole(line, length);
        line.Flex(_main, length, _whole);
        for (auto& item : line.Items) {
            LayoutConstraints room;
            // The depth is measured only now that the length is final, because the height of a
            // wrapped text depends on its width.
            room[_main] = LayoutConstraint::Exactly(item.Size[_main]);
            room[_cross] = CrossConstraint(item);
            item.Size[_cross] = _layout.Measure(*item.Child, room, _whole)[_cross];
            // Only a row can line up baselines. An item without one uses its bottom edge instead.
            if (_cross == 1 && item.Align == FlexAlign::Baseline)
                item.Baseline = item.MarginStart.y + BaselineOf(*item.Child).value_or(item.Size.y);
            line.Baseline = std::max(line.Baseline, item.Baseline);
        }
        // A loop of its own, since Drop needs the lowest baseline of the whole line. With
        // baselines at 20 and 12 the second item drops by 8, which can make the line deeper than
        // any of its items.
        for (const auto& item : line.Items) line.Depth = std::max(line.Depth, Drop(item, line) + item.Outer(_cross));
        // A single line fills a container of known depth, so that centring or stretching works
        // against the container and not just the deepest item.
        if (_style.Wrap == FlexWrap::NoWrap && _inner[_cross].IsExact()) line.Depth = _inner[_cross].Size;
    }

    // How far an item hangs below the line's top, so that its text stands on the same line as the others'.
    static float Drop(const Item& item, const Line& line) {
        return item.Align == FlexAlign::Baseline ? line.Baseline - item.Baseline : 0;
    }

    // Along the line: what is left goes to automatic margins, or where "justify-content" says.
    void Spread(Line& line) {
        // Negative if the line is too long. Centring and aligning to the end use it as it is, so
        // items then run over the start; shared spaces and automatic margins use the spare, which
        // stops at 0.
        const float left = _size[_main] - _inset[_main] - line.Length(_main), spare = std::max(left, 0.0f);
        const auto count = float(line.Items.size());
        int autoMargins = 0;
        for (const auto& item : line.Items)
            autoMargins += Along(*item.Look, _main).MarginStart.IsAuto + Along(*item.Look, _main).MarginEnd.IsAuto;

        float at = 0, between = 0;
        if (autoMargins == 0 || left < 0) {
            // With three items of 60 in 300 and no gaps, 120 are left. Centre starts at 60,
            // SpaceBetween puts 60 between items, and SpaceAround puts 40 between them and 20
            // before the first.
            if (_style.Justify == FlexJustify::Centre) at = left / 2;
            if (_style.Justify == FlexJustify::End) at = left;
            if (_style.Justify == FlexJustify::SpaceBetween && count > 1) between = spare / (count - 1);
            if (_style.Justify == FlexJustify::SpaceAround) between = spare / count;
            if (_style.Justify == FlexJustify::SpaceAround) at = between / 2;
        }
        for (auto& item : line.Items) {
            const auto along = Along(*item.Look, _main);
            // The division is reached only with an automatic margin, so the count isn't 0 there.
            const float before = along.MarginStart.IsAuto ? spare / float(autoMargins) : item.MarginStart[_main];
            const float after = along.MarginEnd.IsAuto ? spare / float(autoMargins) : item.MarginEnd[_main];
            // In a reversed line with 300 of room, a first item of 60 with its margins begins at
            // 240, counted from the padding's inner edge.
            const float outer = before + item.Size[_main] + after;
            // A reversed line runs from the other end, but margins and padding keep their sides.
            item.Place[_main] =
                _insetStart[_main] + before + (IsReversed(_style) ? _size[_main] - _inset[_main] - at - outer : at);
            at += outer + between + _gap[_main];
        }
    }

    // Across the line.
    void Align(Item& item, const Line& line, float top) {
        // Done before the spare space is computed, so a stretched item leaves none unless its
        // limits hold it back.
        if (Stretches(item))
            item.Size[_cross] =
                Clamped(*item.Look, _cross, line.Depth - item.MarginStart[_cross] - item.MarginEnd[_cross], _whole);

        const auto across = Along(*item.Look, _cross);
        const int autoMargins = across.MarginStart.IsAuto + across.MarginEnd.IsAuto;
        const float spare = line.Depth - item.Outer(_cross);
        item.Place[_cross] = top + item.MarginStart[_cross];
        // Automatic margins replace the alignment. One at the start takes all the spare room, two
        // take half each, and one only at the end leaves the item at the top. With 100 of depth
        // and an item of 40, centring adds 30.
        if (autoMargins == 0)
            item.Place[_cross] += Drop(item, line) + spare * ShareBefore(item.Align);
        else if (across.MarginStart.IsAuto)
            item.Place[_cross] += std::max(spare, 0.0f) / float(autoMargins);
    }

    // How much of the spare space lies before a single child.
    static float ShareBefore(FlexAlign align) { return align == FlexAlign::Centre ? 0.5f : align == FlexAlign::End ? 1 : 0; }
    float ShareBeforeOnMainAxis() const {
        if (_style.Justify == FlexJustify::Centre || _style.Justify == FlexJustify::SpaceAround) return 0.5f;
        // Reversing swaps the ends: Start in a reversed row puts the child at the far end, and End
        // puts it at the near one. SpaceBetween with a single child acts like Start.
        return (_style.Justify == FlexJustify::End) != IsReversed(_style) ? 1 : 0;
    }

    // The offsets and percentages of an absolute child count from the inside of the container's border.
    void PlaceAbsolute(Element& child) {
        const Style& look = child.Resolved();
        const Vector2 border(_style.BorderLeft, _style.BorderTop);
        const Vector2 whole = glm::max(_size - border - Vector2(_style.BorderRight, _style.BorderBottom), Vector2(0));
        const Vector2 size =
            _layout.Measure(child, {ConstraintOfAbsolute(child, 0, whole), ConstraintOfAbsolute(child, 1, whole)}, whole);

        Vector2 place;
        for (int axis = 0; axis < 2; ++axis) {
            const auto along = Along(look, axis);
            const float outer = size[axis] + Margins(along, whole);
            place[axis] = Known(along.MarginStart, whole.x);
            // With both offsets the start decides the place; the end has then already gone into
            // the size if that is automatic. With only an end of 10, a border of 1, 200 inside it
            // and a child of 50, the child lies at 141.
            if (!along.Start.IsAuto)
                place[axis] += border[axis] + along.Start.Of(whole[axis]);
            else if (!along.End.IsAuto)
                place[axis] += border[axis] + whole[axis] - outer - along.End.Of(whole[axis]);
            else  // without offsets it lies where an only child would
                place[axis] += _insetStart[axis] + (_size[axis] - _inset[axis] - outer) *
                                                       (axis == _main ? ShareBeforeOnMainAxis() : ShareBefore(AlignOf(look)));
        }
        _layout.Place(child, {place.x, place.y, size.x, size.y}, whole);
    }

    // An absolute child's text wraps at the container's edge, but nothing in it is squeezed. A container without a width is only
    // an anchor, and sets no limit.
    LayoutConstraint ConstraintOfAbsolute(Element& child, int axis, Vector2 whole) {
        const auto along = Along(child.Resolved(), axis);
        // Left free because Measure works out the child's own width or height from the same inside
        // size.
        if (!along.Size.IsAuto) return {};
        const float left = whole[axis] - Known(along.Start, whole[axis]) - Known(along.End, whole[axis]) - Margins(along, whole);
        // Between offsets of 10 and 30 in 200, the child gets exactly 160, less its margins.
        if (!along.Start.IsAuto && !along.End.IsAuto)
            return LayoutConstraint::Exactly(Clamped(child.Resolved(), axis, left, whole));
        // Height isn't limited here, and a child that fits without wrapping needs no limit.
        // Otherwise the limit is the room that is left, but not less than the widest word: with
        // 150 left and a word of 180 it is 180.
        if (axis == 1 || whole.x == 0 || _layout.Measure(child, {}, whole).x <= left) return {};
        return LayoutConstraint::AtMost(std::max(left, _layout.MinContentWidth(child, whole)));
    }

    FlexLayout& _layout;
    Element& _element;
    const Style& _style;
    // Must be declared after the style, since members are initialised in the order of their
    // declaration and this one reads it.
    const int _main = IsRow(_style) ? 0 : 1, _cross = 1 - _main;
    const Vector2 _gap{_style.ColumnGap, _style.RowGap};
    LayoutConstraints _inner;  // within border and padding
    Vector2 _insetStart{0, 0}, _inset{0, 0};
    Vector2 _whole{0, 0};  // what the children's percentages count from
    Vector2 _size{0, 0};
    std::vector<Item> _items;
    std::vector<Line> _lines;
};

// Without placing, the bounds of everything below stay as they were; only the stored measurements
// may change. That lets Measure try several sizes before Place settles on one.
Vector2 FlexLayout::Arrange(Element& element, const LayoutConstraints& constraints, Vector2 parent, bool places) {
    Container container(*this, element, constraints, parent);
    const Vector2 size = container.Fit();
    if (places) container.PlaceItems();
    return size;
}

float FlexLayout::MinContentWidth(Element& element, Vector2 parent) {
    const Style& style = element.Resolved();
    if (IsKnown(style.Width, parent.x)) return Clamped(style, 0, style.Width.Of(parent.x), parent);
    // What is clipped may be squeezed down to its minimum or to its border and padding, so its
    // children aren't asked.
    if (style.Overflow == OverflowStyle::Hidden) return Clamped(style, 0, 0, parent);

    const Vector2 unknown(Unknown);
    const bool isOneRow = IsRow(style) && style.Wrap == FlexWrap::NoWrap;
    // Starts a gap below zero because each child adds one. Children of 40 and 60 with a gap of 10
    // give 110 in a row that doesn't wrap; elsewhere only the widest counts, here 60.
    float children = isOneRow ? -style.ColumnGap : 0;
    for (const auto& child : element._children) {
        const Style& look = child->Resolved();
        if (!IsInFlow(look)) continue;
        // A child of a row that doesn't shrink needs its full width, not just that of its widest
        // word.
        const bool isRigid = IsRow(style) && look.Shrink == 0;
        const float width =
            (isRigid ? Measure(*child, {}, unknown).x : MinContentWidth(*child, unknown)) + Margins(Along(look, 0), unknown);
        children = isOneRow ? children + style.ColumnGap + width : std::max(children, width);
    }
    return Clamped(style, 0, std::max(children, element.MinContentWidth()) + Insets(Along(style, 0), parent), parent);
}

// The distance from the element's top edge to its baseline, or nothing if neither it nor the
// children that count have one. A row takes the lowest among its own and its children's. A column
// uses its own or else that of its first child in the flow, and gives up if that child has none.
std::optional<float> FlexLayout::BaselineOf(const Element& element) {
    const Style& style = element.Resolved();
    auto baseline = element.Baseline();
    for (const auto& child : element._children) {
        const Style& look = child->Resolved();
        if (baseline && !IsRow(style)) break;  // only the first of a column counts
        if (!IsInFlow(look)) continue;
        const auto below = BaselineOf(*child);
        if (!below && !IsRow(style)) break;
        if (below) baseline = std::max(baseline.value_or(0), look.MarginTop.Pixels + *below);
    }
    if (!baseline) return {};
    // Each level adds its own border and padding, and the parent adds the margin. A text with its
    // baseline at 15 and a margin of 4, in a box with a border of 1 and padding of 8, gives 28.
    return style.BorderTop + style.PaddingTop.Pixels + *baseline;
}
