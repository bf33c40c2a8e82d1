#include "Canvas/RectTransform.h"

#include "Display/View.h"
#include "Scene/SceneObject.h"

RectTransform& RectTransform::Of(SceneObject& object) {
    auto* found = object.Find<RectTransform>();
    return found ? *found : object.Add<RectTransform>();
}

RectTransform* RectTransform::ParentRect() const {
    const SceneObject* parent = Object().Parent();
    return parent ? parent->Find<RectTransform>() : nullptr;
}

const Rect& RectTransform::GetRect() const {
    if (!_isFresh) const_cast<RectTransform*>(this)->Refresh();
    return _rect;
}

// The transform may be moved directly, by a tween for instance; the anchored position follows.
void RectTransform::TakeOverMoves() const {
    const Vector2 place(GetTransform().LocalPosition());
    if (place == _placed || !_isFresh) return;
    _anchoredPosition += place - _placed;
    _placed = place;
}

void RectTransform::Refresh() {
    const SceneObject* parent = Object().Parent();
    const Vector3& place = GetTransform().LocalPosition();
    const bool wasCarriedOver =
        _isFresh && parent != _parent && Vector2(place) != _placed;  // into a new parent, keeping its place
    if (!wasCarriedOver) TakeOverMoves();

    const RectTransform* frame = ParentRect();
    const Rect room = frame ? frame->GetRect() : Rect();
    const Vector2 anchorsFrom = room.Min() + _anchorMin * room.Size();
    const Vector2 anchorsTo = room.Min() + _anchorMax * room.Size();
    const Vector2 size = anchorsTo - anchorsFrom + _sizeDelta;
    _reference = anchorsFrom + (anchorsTo - anchorsFrom) * _pivot;
    if (wasCarriedOver) _anchoredPosition = Vector2(place) - _reference;
    _parent = parent;
    _placed = _reference + _anchoredPosition;
    if (_placed != Vector2(place)) GetTransform().SetLocalPosition({_placed, place.z});

    const Rect rect{-_pivot.x * size.x, -_pivot.y * size.y, size.x, size.y};
    if (std::exchange(_isFresh, true) && rect == _rect) return;
    _rect = rect;
    for (SceneObject* child : std::vector(Object().Children()))
        if (auto* below = child->Find<RectTransform>()) below->Refresh();
    for (const auto& component : std::vector(Object().Components()))
        if (auto* listener = dynamic_cast<IRectListener*>(component.get())) listener->OnRectChanged();
}

Vector2 RectTransform::AnchoredPosition() const {
    TakeOverMoves();
    return _anchoredPosition;
}

void RectTransform::SetAnchoredPosition(Vector2 position) {
    TakeOverMoves();
    _anchoredPosition = position;
    Refresh();
}

void RectTransform::SetAnchors(Vector2 min, Vector2 max) {
    _anchorMin = min;
    _anchorMax = max;
    Refresh();
}

void RectTransform::SetPivot(Vector2 pivot) {
    _pivot = pivot;
    Refresh();
}

void RectTransform::SetSizeDelta(Vector2 size) {
    if (size == _sizeDelta) return;
    _sizeDelta = size;
    Refresh();
}

void RectTransform::SetSize(Vector2 size) { SetSizeDelta(_sizeDelta + size - Size()); }

void RectTransform::Stretch(float margin) {
    _anchorMin = {0, 0};
    _anchorMax = {1, 1};
    _sizeDelta = Vector2(-2 * margin);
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
    if (std::abs(direction.z) < 1e-6f * Length(direction)) return {};
    const float distance = -origin.z / direction.z;
    if (!(distance >= 0)) return {};
    return Vector2(origin + direction * distance);
}

bool RectTransform::ContainsScreenPoint(Vector2 point, const View& view) const {
    const auto local = PointFromScreen(point, view);
    return local && GetRect().Contains(*local);
}
