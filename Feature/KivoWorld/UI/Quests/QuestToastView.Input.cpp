// Tapping the toast and swiping it away.
#include "UI/Quests/QuestToastView.h"

void QuestToastView::OnPointerDown(const PointerDownEvent& event) {
    if (!_isVisible) return;
    EndDrag();
    _drag = Drag{.Pointer = event.Pointer, .Start = event.Position, .LastTime = RealTime()};
    _dragOffset = 0;
    _container->CapturePointer(event.Pointer);
}

void QuestToastView::OnPointerMove(const PointerMoveEvent& event) {
    if (!_drag) return;
    // A drag to the left counts as zero, so the banner never leaves its place that way.
    const float offset = std::max(event.Position.x - _drag->Start.x, 0.0f);
    const double now = RealTime();
    // Speed covers just the last step: from 20 to 30 within 0.01 s gives 1000. Two moves at the
    // same instant keep the former speed instead of dividing by zero.
    if (now > _drag->LastTime) _drag->Speed = float((offset - _dragOffset) / (now - _drag->LastTime));
    _drag->LastTime = now;
    _dragOffset = offset;
    _banner->Set<&Style::Translate>(Vector2(offset, 0));
}

void QuestToastView::OnPointerUp(const PointerUpEvent& event) {
    if (!_drag) return;
    const Drag drag = *_drag;
    EndDrag();
    if (!_isVisible) return;

    const bool isTap = glm::distance(event.Position, drag.Start) < TapSlop;
    // With the default limits, an offset of 30 at speed 900 dismisses, as does 80 at any speed; 79
    // at speed 100 snaps back.
    const bool isFlick = _dragOffset > 0 && drag.Speed >= _swipeDismissSpeed;
    _swipeDismissed = !isTap && (isFlick || _dragOffset >= _swipeDismissDistance);
    if (!_swipeDismissed) SnapBack();
    if (isTap) Clicked.Raise();
}

void QuestToastView::OnCaptureLost() {
    if (!_drag) return;
    EndDrag();
    if (_isVisible) SnapBack();
}

void QuestToastView::EndDrag() {
    // _drag is emptied before the release, so a capture-lost event caused by it finds no drag and
    // does nothing.
    if (const auto drag = std::exchange(_drag, {})) _container->ReleasePointer(drag->Pointer);
}

void QuestToastView::SnapBack() {
    // An animation that still runs, such as the reveal, isn't replaced for this; the offset is
    // just dropped.
    if (_transition.IsPlaying()) return _banner->Clear<&Style::Translate>();
    _transition.Begin().Translate(_swipeSnapBack, _banner, {_dragOffset, 0}, {0, 0}).Play();
}
