/*
 * Moves a content rectangle behind a viewport by drag, wheel and glide. Each way computes a wanted
 * anchored position, asks Excess how far that overshoots, and hands the outcome to
 * SetContentAnchoredPosition. During a drag LateUpdate only measures the velocity; after it, the
 * same velocity drives the glide or the spring back. OnDragBegan has to succeed before OnDrag does
 * anything, as it stores the two starting points.
 */
#include "Canvas/ScrollView.h"

#include "Maths/Smoothing.h"
#include "Runtime/Engine.h"

#include <cmath>

RectTransform& ScrollView::Viewport() const {
    const auto viewport = _viewport.Lock();
    return viewport ? *viewport : RectTransform::Of(Object());
}

// Null if there is no child, or if the first one has no RectTransform.
RectTransform* ScrollView::Content() const {
    if (const auto content = _content.Lock()) return content.get();
    const auto& children = Viewport().Object().Children();
    return children.empty() ? nullptr : children[0]->Find<RectTransform>();
}

void ScrollView::SetAxes(bool horizontal, bool vertical) {
    _horizontal = horizontal;
    _vertical = vertical;
}

void ScrollView::OnDisabled() {
    _isDragging = false;
    _velocity = {0, 0};
}

// From child to parent and not through the world, where a window that is scaled to nothing has no inside.
Rect ScrollView::ContentBounds() const {
    const RectTransform* content = Content();
    if (!content) return {};
    const Transform& viewport = Viewport().GetTransform();
    Matrix4 toViewport(1);
    const SceneObject* object = &content->Object();
    // Parents multiply from the left, so that the content's own placement applies first. If the
    // walk passes the root without meeting the viewport, the matrix leads to the world, and the
    // viewport's inverse completes it.
    for (; object && object != &viewport.Object(); object = object->Parent()) {
        const Transform& place = object->GetTransform();
        toViewport = Placed(place.LocalPosition(), place.LocalRotation(), place.LocalScale()) * toViewport;
    }
    if (!object) toViewport = viewport.FromWorld() * toViewport;

    const Vector2 low = content->GetRect().Min(), high = content->GetRect().Max();
    Vector2 min(INFINITY), max(-INFINITY);
    // All four corners count, since turned content may have its extremes at any of them.
    for (const Vector2& corner : {low, {low.x, high.y}, high, {high.x, low.y}}) {
        const Vector2 point(toViewport * Vector4(corner, 0, 1));
        min = glm::min(min, point);
        max = glm::max(max, point);
    }
    return Rect::Between(min, max);
}

// For a view from 0 to 100 and content from 0 to 300, a movement of 20 opens a gap at the left and
// gives -20, while -230 puts the right end at 70 and gives 30. Content from 0 to 60 gives min(40,
// 0) = 0 and stays at the left.
Vector2 ScrollView::Excess(Vector2 movement) const {
    if (_movementType == MovementType::Unrestricted) return {0, 0};
    const Rect content = ContentBounds();
    const Vector2 viewMin = ViewBounds().Min(), viewMax = ViewBounds().Max();
    const Vector2 min = content.Min() + movement, max = content.Max() + movement;
    Vector2 excess{0, 0};
    // Content that is smaller than the view rests at its left and at its top.
    if (_horizontal && min.x > viewMin.x)
        excess.x = viewMin.x - min.x;
    else if (_horizontal && max.x < viewMax.x)
        excess.x = std::min(viewMax.x - max.x, viewMin.x - min.x);
    // The mirror image of the horizontal case, with the top edge going first: content from 40 to
    // 100 in a view from 0 to 100 gives max(-40, 0) = 0.
    if (_vertical && max.y < viewMax.y)
        excess.y = viewMax.y - max.y;
    else if (_vertical && min.y > viewMin.y)
        excess.y = std::max(viewMin.y - min.y, viewMax.y - max.y);
    // A hair's breadth is rounding, not a reason to spring.
    for (int axis = 0; axis < 2; ++axis)
        if (std::abs(excess[axis]) < 0.01f) excess[axis] = 0;
    return excess;
}

// Needs content to be there, which the callers check. A locked axis keeps its present value.
void ScrollView::SetContentAnchoredPosition(Vector2 position) {
    RectTransform* content = Content();
    const Vector2 before = content->AnchoredPosition();
    if (!_horizontal) position.x = before.x;
    if (!_vertical) position.y = before.y;
    if (position != before) content->SetAnchoredPosition(position);
}

// A press stops the glide, even if no drag follows.
void ScrollView::OnDragPrepared(const CanvasPointer&) { _velocity = {0, 0}; }

void ScrollView::OnDragBegan(const CanvasPointer& pointer) {
    const auto point = Viewport().PointFromScreen(pointer.Position, *pointer.EventCamera);
    if (!point || !Content()) return;
    _dragStart = *point;
    _contentStart = Content()->AnchoredPosition();
    _isDragging = true;
}

void ScrollView::OnDrag(const CanvasPointer& pointer) {
    const auto point = Viewport().PointFromScreen(pointer.Position, *pointer.EventCamera);
    if (!_isDragging || !point || !Content()) return;
    // Reckoned from the start of the drag and not from the last step, so that what the edge holds
    // back isn't lost: the content meets the finger again on its way back.
    Vector2 position = _contentStart + *point - _dragStart;
    const Vector2 excess = Excess(position - Content()->AnchoredPosition());
    position += excess;
    if (_movementType == MovementType::Elastic) {
        // The further it is pulled over its edge, the less it follows.
        const auto rubber = [](float over, float view) {
            return view > 0 ? std::copysign((1 - 1 / (std::abs(over) * 0.55f / view + 1)) * view, over) : 0;
        };
        // The position is at the edge by now, and a damped part of the overshoot is put back.
        // Pulled 50 too far in a view of 100, the content goes (1 - 1 / 1.275) * 100, about 21.6,
        // over the edge. The result stays below the size of the view.
        position -= Vector2(rubber(excess.x, ViewBounds().Width), rubber(excess.y, ViewBounds().Height));
    }
    SetContentAnchoredPosition(position);
}

void ScrollView::OnWheel(const CanvasPointer&, float notches) {
    if (!Content()) return;
    // The wheel moves one axis, the vertical one if both are free. Two notches at a sensitivity of
    // 40 make (0, -80).
    Vector2 movement = _vertical ? Vector2(0, -notches) : Vector2(notches, 0);
    movement *= _scrollSensitivity;
    // Stops at the edge for Elastic too, so the wheel itself doesn't stretch the content past it.
    if (_movementType != MovementType::Unrestricted) movement += Excess(movement);
    SetContentAnchoredPosition(Content()->AnchoredPosition() + movement);
}

void ScrollView::LateUpdate() {
    RectTransform* content = Content();
    // Unscaled, so scrolling goes on when game time is slowed or halted. A step of zero is left
    // out, as the speed is divided by it.
    const float seconds = GetEngine().Get<Loop>().Time().UnscaledDelta();
    if (!content || seconds <= 0) return;
    const Vector2 place = content->AnchoredPosition();
    if (_isDragging) {
        const Vector2 speed = (place - _lastPosition) / seconds;
        // Blends over about a tenth of a second, so that one uneven frame doesn't decide the
        // glide: at 1/60 s the new speed weighs a sixth.
        _velocity = _inertia ? Mix(_velocity, speed, std::min(1.0f, seconds * 10)) : Vector2(0);
        _lastPosition = place;
        return;
    }
    // Kept up to date at rest as well, or the first frame of the next drag would measure a jump.
    _lastPosition = place;
    const Vector2 excess = Excess({0, 0});
    if (excess == Vector2(0) && _velocity == Vector2(0)) return;

    Vector2 next = place;
    for (int axis = 0; axis < 2; ++axis) {
        // A reference, so that both branches below write the speed back for the next frame.
        float& speed = _velocity[axis];
        if (_movementType == MovementType::Elastic && excess[axis] != 0) {
            next[axis] = SmoothDamp(place[axis], place[axis] + excess[axis], speed, _elasticity, seconds);
            // Snaps over the last 0.05 units and stops, instead of creeping towards the edge for
            // many frames more.
            if (std::abs(place[axis] + excess[axis] - next[axis]) < 0.05f) next[axis] = place[axis] + excess[axis], speed = 0;
        } else {
            // The power makes the decay independent of the frame rate: at 0.135, a speed of 1000
            // is down to 135 after one second, however many frames that took. Without inertia it
            // drops to zero at once.
            speed *= _inertia ? std::pow(_decelerationRate, seconds) : 0;
            if (std::abs(speed) < 1) speed = 0;
            next[axis] += speed * seconds;
        }
    }
    if (_movementType == MovementType::Clamped) next += Excess(next - place);
    SetContentAnchoredPosition(next);
    // Read back, since a locked axis or an override may have placed the content elsewhere than at
    // next.
    _lastPosition = content->AnchoredPosition();
}
