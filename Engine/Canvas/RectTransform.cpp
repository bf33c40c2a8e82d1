/*
 * Turns anchors, pivot and size delta into a local position and a rectangle. Changes end in
 * PlaceAt, which stores the point it measured from, moves the transform, and, if the rectangle
 * changed, refreshes the children and then tells the listeners. The stored point also shows
 * whether the transform was moved directly since, in which case the new place is taken over as the
 * anchored position.
 */
#include "Canvas/RectTransform.h"

#include "Display/View.h"
#include "Scene/SceneObject.h"
#include "Tasks/Guarded.h"

#include <cmath>

static bool IsFinite(Vector2 value) { return std::isfinite(value.x) && std::isfinite(value.y); }

RectTransform& RectTransform::Of(SceneObject& object) {
    if (auto* found = object.Find<RectTransform>()) return *found;
    auto& added = object.Add<RectTransform>();
    added.Refresh();  // nobody else does while the object is inactive
    return added;
}

// Between the anchors, in the parent's space.
Rect RectTransform::AnchorArea() const {
    const SceneObject* parent = Object().Parent();
    const auto* frame = parent ? parent->Find<RectTransform>() : nullptr;
    const Rect room = frame ? frame->GetRect() : Rect();
    // A parent reaching from -100 to 100 with anchors at 0.25 and 0.75 gives -50 to 50.
    return Rect::Between(room.Min() + _anchorMin * room.Size(), room.Min() + _anchorMax * room.Size());
}

// The transform may be moved directly, by a tween for instance. A place that isn't a number is a mistake that passes, no move.
bool RectTransform::WasMoved() const {
    const Vector2 place(GetTransform().LocalPosition());
    // Exact comparison works because PlaceAt writes this very sum. Before the first placement
    // there is no reference, and nothing counts as moved.
    if (!_reference || place == *_reference + _anchoredPosition) return false;
    return IsFinite(place - *_reference);
}

Vector2 RectTransform::AnchoredPosition() const {
    return WasMoved() ? Vector2(GetTransform().LocalPosition()) - *_reference : _anchoredPosition;
}

void RectTransform::SetAnchoredPosition(Vector2 position) { PlaceAt(position); }

// What was carried over into another parent stays where it is. Otherwise the distance from the anchors stays.
void RectTransform::Refresh() {
    const bool wasCarriedOver = _parent != Object().Parent() && WasMoved();
    // AnchoredPosition still measures from the old reference here, which PlaceAt then replaces.
    PlaceAt(wasCarriedOver ? Vector2(GetTransform().LocalPosition()) - PivotIn(AnchorArea()) : AnchoredPosition());
}

void RectTransform::PlaceAt(Vector2 anchoredPosition) {
    const Rect area = AnchorArea();
    // Has to be read before the reference is set below.
    const bool isFirst = !_reference;
    _parent = Object().Parent();
    _reference = PivotIn(area);
    // A position that isn't finite leaves the last good one in force.
    if (IsFinite(anchoredPosition)) _anchoredPosition = anchoredPosition;
    const Vector3 before = GetTransform().LocalPosition(), place(*_reference + _anchoredPosition, before.z);
    if (place != before) GetTransform().SetLocalPosition(place);

    const Vector2 size = area.Size() + _sizeDelta;
    if (!IsFinite(size)) return;  // layouts take sizes from below and pass them on, so that a mistake would never pass
    const Rect rect{-_pivot.x * size.x, -_pivot.y * size.y, size.x, size.y};
    // Children depend on this rectangle but not on where it lies, so a mere move ends here. The
    // first placement goes on even if the rectangle equals its initial value, as nobody has been
    // told of it yet.
    if (std::exchange(_rect, rect) == rect && !isFirst) return;
    // Loops over copies, since a callee may change the lists. Children come first, so listeners
    // find them already resized.
    for (SceneObject* child : std::vector(Object().Children()))
        if (auto* below = child->Find<RectTransform>()) below->Refresh();
    for (const auto& component : std::vector(Object().Components()))
        if (auto* listener = dynamic_cast<IRectListener*>(component.get()))
            Guarded([&] { listener->OnRectChanged(); }, "The component", typeid(*listener));
}

void RectTransform::SetAnchors(Vector2 min, Vector2 max) {
    _anchorMin = min;
    _anchorMax = max;
    Refresh();
}

// The anchored position stays, so the rectangle shifts around it: at a width of 100, going from
// 0.5 to 0 turns -50..50 into 0..100.
void RectTransform::SetPivot(Vector2 pivot) {
    _pivot = pivot;
    Refresh();
}

void RectTransform::SetSizeDelta(Vector2 size) {
    if (size == _sizeDelta) return;
    _sizeDelta = size;
    Refresh();
}

// A size of 150 between anchors 200 apart becomes a delta of -50.
void RectTransform::SetSize(Vector2 size) { SetSizeDelta(size - AnchorArea().Size()); }

void RectTransform::Stretch(float margin) {
    _anchorMin = {0, 0};
    _anchorMax = {1, 1};
    _sizeDelta = Vector2(-2 * margin);
    // Makes up for a pivot off the centre: with a margin of 10 and a pivot at 0, the left edge has
    // to move by 0.5 * 20 = 10. This call also applies the fields set above.
    SetAnchoredPosition((Vector2(0.5f) - _pivot) * (2 * margin));
}

std::array<Vector3, 4> RectTransform::WorldCorners() const {
    const Vector2 min = GetRect().Min(), max = GetRect().Max();
    const Transform& transform = GetTransform();
    return {transform.PointToWorld({min, 0}), transform.PointToWorld({min.x, max.y, 0}), transform.PointToWorld({max, 0}),
            transform.PointToWorld({max.x, min.y, 0})};
}

std::optional<Vector2> RectTransform::PointFromScreen(Vector2 point, const View& view) const {
    const Ray ray = view.ScreenToRay(point);
    const Matrix4 fromWorld = GetTransform().FromWorld();
    const Vector3 origin = fromWorld * Vector4(ray.Origin, 1);
    const Vector3 direction = fromWorld * Vector4(ray.Direction, 0);
    // Measured against the length, so that the scale of the object doesn't matter. A ray this
    // close to parallel has no usable crossing.
    if (std::abs(direction.z) < 1e-6f * Length(direction)) return {};
    const float distance = -origin.z / direction.z;
    // Negated so that NaN is turned away too, along with planes behind the ray's origin.
    if (!(distance >= 0)) return {};
    return Vector2(origin + direction * distance);
}

bool RectTransform::ContainsScreenPoint(Vector2 point, const View& view) const {
    const auto local = PointFromScreen(point, view);
    return local && GetRect().Contains(*local);
}
