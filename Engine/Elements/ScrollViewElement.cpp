/*
 * Scrolls a column by shifting a single content child upwards. A press only records a possible
 * drag; once the finger has moved far enough, the view captures the pointer and the offset follows
 * it. Lifting the finger in motion arms a callback that carries the last speed on, pass by pass,
 * until it is slow or the offset no longer changes. Drags, glides and calls from code all go
 * through SetOffset, which keeps the range and sends the event.
 */
#include "Elements/ScrollViewElement.h"

#include "Elements/Panel.h"
#include "Elements/ScheduledItem.h"

#include <cmath>

namespace {

constexpr float DragSlop = 8;       // shorter moves are presses on what lies in the view
constexpr float SlowestGlide = 20;  // units a second
constexpr double GlideHalfLife = 0.2;
constexpr double LongestRest = 0.1;  // a finger that stood still before it left gives no push

}  // namespace

ScrollViewElement::ScrollViewElement() {
    AddClass("scroll-view");
    Set<&Style::Overflow>(OverflowStyle::Hidden);
    auto content = std::make_shared<Element>();
    content->AddClass("scroll-view__content");
    content->SetPicking(PickingMode::Ignore);
    // Keeps the content at its full height; squeezed into the view, it would leave nothing to
    // scroll.
    content->Set<&Style::Shrink>(0);
    Insert(0, content);
    _content = std::move(content);
    _gliding = Schedule(*this, [this] { Glide(); });

    // On the way down, so that a drag can begin on a button.
    On<PointerDownEvent>(*this, [this](auto& event) { OnDown(event); }, EventWay::TrickleDown);
    On<PointerMoveEvent>(*this, [this](auto& event) { OnMove(event); }, EventWay::TrickleDown);
    On<PointerUpEvent>(*this, [this](auto& event) { OnUp(event); }, EventWay::TrickleDown);
    On<PointerCaptureLostEvent>(*this, [this](auto&) { _drag.reset(); });
    // A shorter content or a taller view lowers the limit, so the present offset is clamped again
    // when either changes.
    const auto keepInside = [this](GeometryChangedEvent&) { SetOffset(_offset); };
    On<GeometryChangedEvent>(*this, keepInside);
    _content->On<GeometryChangedEvent>(*this, keepInside);
}

float ScrollViewElement::MaxOffset() const { return std::max(_content->Bounds().Height - ContentBounds().Height, 0.0f); }

void ScrollViewElement::SetOffset(float offset) {
    // Before the first layout nobody knows how far it may go; the layout's end puts that right.
    offset = std::max(IsShown() && Bounds().Height > 0 ? std::min(offset, MaxOffset()) : offset, 0.0f);
    if (offset == _offset) return;
    _offset = offset;
    _content->Set<&Style::Translate>(StylePoint(0, -offset));
    Send(ScrolledEvent());
}

void ScrollViewElement::ScrollTo(const Element& element) {
    if (!element.IsWithin(*_content) || !element.IsShown()) return;
    const Rect there = element.WorldBounds();
    const float top = _content->FromWorld(there.Min()).y, bottom = _content->FromWorld(there.Max()).y;
    // The visible height, or the content's whole height if all of it fits: 1000 - 700 = 300.
    const float window = _content->Bounds().Height - MaxOffset();
    // At offset 100 with a window of 300, an element from 380 to 450 moves the offset to 150. One
    // taller than the window is aligned by its top.
    if (top < _offset)
        SetOffset(top);
    else if (bottom > _offset + window)
        SetOffset(std::min(bottom - window, top));
}

void ScrollViewElement::OnDown(const PointerDownEvent& event) {
    _gliding->Pause();
    // A second finger can't take over a drag in progress while the view still holds the first
    // pointer.
    if (_drag && _drag->IsMoving && HasPointer(_drag->Pointer)) return;
    _speed = 0;
    _drag = {event.Pointer, event.Position.y, _offset, event.Position.y, GetPanel()->Now()};
}

void ScrollViewElement::OnMove(const PointerMoveEvent& event) {
    if (!_drag || _drag->Pointer != event.Pointer) return;
    const float way = _drag->StartY - event.Position.y;
    if (!_drag->IsMoving) {
        if (std::abs(way) < DragSlop || MaxOffset() <= 0) return;
        _drag->IsMoving = true;
        // Measuring starts afresh here, so the content doesn't jump by the distance that the slop
        // swallowed.
        _drag->StartY = event.Position.y;
        CapturePointer(event.Pointer);
        return;
    }
    const double now = GetPanel()->Now();
    // Two moves at the same panel time leave the speed alone, as the division would be by zero.
    if (now > _drag->LastTime) _speed = (_drag->LastY - event.Position.y) / float(now - _drag->LastTime);
    _drag->LastY = event.Position.y;
    _drag->LastTime = now;
    SetOffset(_drag->StartOffset + way);
}

void ScrollViewElement::OnUp(const PointerUpEvent& event) {
    if (!_drag || _drag->Pointer != event.Pointer) return;
    const auto drag = *std::exchange(_drag, std::nullopt);
    const double now = GetPanel()->Now();
    if (!drag.IsMoving || now - drag.LastTime > LongestRest) return;
    _glidedAt = now;
    _gliding->EveryPass();
}

void ScrollViewElement::Glide() {
    const double now = GetPanel()->Now();
    const auto passed = float(now - std::exchange(_glidedAt, now));
    const float before = _offset;
    SetOffset(_offset + _speed * passed);
    // The decay depends on time and not on the number of passes: after 0.2 seconds a speed of 400
    // is 200, in one step or in ten.
    _speed *= std::exp2(-passed / float(GlideHalfLife));
    // A pass in which no time went by can't move the offset, so that alone doesn't count as
    // reaching the end.
    if (std::abs(_speed) < SlowestGlide || (passed > 0 && _offset == before)) _gliding->Pause();
}
