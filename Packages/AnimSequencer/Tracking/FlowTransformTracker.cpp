/*
 * Works out a world point from the target and its offsets, then moves the object there. Tracking a
 * new target goes through Acquire, which resolves the target and places the object at once;
 * LateUpdate then repeats the placing. A proxy name is looked up in Acquire but not in LateUpdate,
 * so a proxy that registers later has to wait for the next Acquire. Objects with a RectTransform
 * are placed in canvas units from the middle, others in world space.
 */
#include "AnimSequencer/Tracking/FlowTransformTracker.h"

#include "AnimSequencer/Paths/FlowCurveMaths.h"
#include "AnimSequencer/Tracking/FlowTransformProxy.h"
#include "Canvas/Canvas.h"
#include "Canvas/Canvases.h"
#include "Display/Renderer.h"
#include "Runtime/Engine.h"

#include <cmath>

void FlowTransformTracker::Acquire() {
    AcquireTargetTransform();
    UpdateTracking();
}

void FlowTransformTracker::LateUpdate() {
    if (_targetTransform || _targetPosition) return UpdateTracking();
    OnTrackingTransformLost();
}

void FlowTransformTracker::AcquireStatics() {
    if (!_mainCamera) _mainCamera = Camera::Main(GetEngine());
    // The walk goes on to the top after a find, so of nested canvases the outermost is kept.
    if (!_rootCanvas) {
        // Its own canvas if it is on one: another may have another size.
        for (const SceneObject* above = &Object(); above; above = above->Parent())
            if (auto* canvas = above->Find<Canvas>()) _rootCanvas = canvas;
        if (const auto& all = GetEngine().Get<Canvases>().All(); !_rootCanvas && !all.empty()) _rootCanvas = all.front();
    }
    if (_rootCanvas && !_uiCamera) _uiCamera = _rootCanvas->GetCamera();
}

void FlowTransformTracker::AcquireTargetTransform() {
    if (_useProxyIdentifier && !_proxyIdentifier.empty()) _targetTransform = FlowTransformProxy::GetTransform(_proxyIdentifier);
    // Without a target the flag keeps its value, which lets TrackPosition set it by hand.
    if (_targetTransform) IsTargetUI = _targetTransform->Find<RectTransform>() != nullptr;
}

void FlowTransformTracker::Track(const std::string& identifier, const Offsets& offsets) {
    _useProxyIdentifier = true;
    _proxyIdentifier = identifier;
    // An empty name skips the lookup in AcquireTargetTransform, so the old target would otherwise
    // stay.
    _targetTransform = nullptr;
    Retarget(offsets);
}

void FlowTransformTracker::Track(SceneObject& worldTransform, const Offsets& offsets) {
    _useProxyIdentifier = false;
    _targetTransform = worldTransform;
    Retarget(offsets);
}

void FlowTransformTracker::Retarget(const Offsets& offsets) {
    // A point left from TrackPosition would take over whenever the new target can't be found.
    _targetPosition.reset();
    _screenOffset = offsets.Screen.value_or(_screenOffset);
    _worldOffset = offsets.World.value_or(_worldOffset);
    _localOffset = offsets.Local.value_or(_localOffset);
    Acquire();
}

void FlowTransformTracker::TrackPosition(std::optional<Vector3> worldPosition, std::optional<Vector2> screenOffset, bool isUI) {
    _useProxyIdentifier = false;
    _targetTransform = nullptr;
    IsTargetUI = isUI;
    // Without a position the former point stays, so a call can change just the screen offset.
    if (worldPosition) _targetPosition = worldPosition;
    _screenOffset = screenOffset.value_or(_screenOffset);
    UpdateTracking();
}

void FlowTransformTracker::ClearTracking() {
    _targetTransform = nullptr;
    _targetPosition.reset();
}

void FlowTransformTracker::UpdateTracking() {
    AcquireStatics();
    if (_targetTransform) {
        const Transform& target = _targetTransform->GetTransform();
        if (_shouldRespectTargetScale) GetTransform().SetLocalScale(target.LocalScale());
        // The local offset goes through the target's transform, while the world offset is added
        // afterwards along the world's axes.
        WorldPoint = target.PointToWorld(_localOffset) + _worldOffset;
    } else if (_targetPosition) {
        WorldPoint = *_targetPosition + _worldOffset;
    } else {
        return;
    }

    auto* rect = Object().Find<RectTransform>();
    if (!rect)
        return SetTransformPosition(_axisConstraints.Z ? FlowVectorExtensions::WithZ(WorldPoint, GetTransform().Position().z)
                                                       : WorldPoint);
    if (_rootCanvas) PlaceOnCanvas(*rect);
}

void FlowTransformTracker::SetTransformPosition(const Vector3& position) {
    if (!_transformFinalPositionToMainCameraSpace || !_mainCamera) return GetTransform().SetPosition(position);
    // The point goes to the screen through the canvas's camera and back to the world through the
    // main one. Its depth ends at 0, whatever the Z constraint has set.
    const Vector3 onScreen = _uiCamera ? _uiCamera->WorldToScreen(position) : position;  // an overlay canvas counts in pixels
    GetTransform().SetPosition(FlowVectorExtensions::WithZ(_mainCamera->ScreenToWorld(onScreen), 0));
}

void FlowTransformTracker::PlaceOnCanvas(RectTransform& rect) {
    Vector2 point = IsTargetUI ? AnchorOfInterfacePoint(rect) : WorldToScreenAnchor(WorldPoint, _mainCamera.Lock().get());
    // Comes before the screen offset, so the offset has no part in the edge test and also shifts a
    // point held at the edge.
    if (_keepOnScreen) point = KeptOnScreen(point);
    point += _screenOffset;
    if (!IsTargetUI && _axisConstraints.X) point.x = rect.AnchoredPosition().x;
    if (!IsTargetUI && _axisConstraints.Y) point.y = rect.AnchoredPosition().y;
    if (_pixelPerfect) point = FlowVectorExtensions::Round({point, 0});

    if (point != rect.AnchoredPosition()) rect.SetAnchoredPosition(point);
    if (const Vector3 local = GetTransform().LocalPosition(); local.z != 0)
        GetTransform().SetLocalPosition(FlowVectorExtensions::WithZ(local, 0));
}

Vector2 FlowTransformTracker::AnchorOfInterfacePoint(RectTransform& rect) const {
    const Vector3 point = FlowVectorExtensions::WithZ(WorldPoint, 0);
    const SceneObject* parent = Object().Parent();
    // Where the anchor lies in the parent: a local x of 30 with an anchored x of 10 puts it at 20,
    // so a target at 50 in the parent gives an anchored x of 30.
    const Vector2 anchor = Vector2(GetTransform().LocalPosition()) - rect.AnchoredPosition();
    return Vector2(parent ? parent->GetTransform().PointFromWorld(point) : point) - anchor;
}

Vector2 FlowTransformTracker::KeptOnScreen(Vector2 point) {
    // Two paddings keep the state from flickering at the edge. On a canvas 1000 wide, with 0 for
    // leaving and 50 for coming back, the target leaves beyond 500 and returns below 450. Leaving
    // takes one axis, returning needs both.
    const ScreenPadding& padding = _isOffscreen ? _onScreenPadding : _offScreenPadding;
    const Vector2 limit = _rootCanvas->Size() / 2.0f -
                          Vector2(point.x > 0 ? padding.Right : padding.Left, point.y > 0 ? padding.Top : padding.Bottom);
    const Vector2 distance = glm::abs(point);
    const bool hasCrossed =
        _isOffscreen ? distance.x < limit.x && distance.y < limit.y : distance.x > limit.x || distance.y > limit.y;
    if (hasCrossed) SetIsOffscreen(!_isOffscreen);
    if (!_isOffscreen) return point;

    // Along the line from the middle of the screen, as far as the nearer edge allows.
    const Vector2 direction = Normalized(point);
    // The distance to the edge on one axis. Zero marks an axis along which the direction doesn't
    // move, and avoids dividing by it.
    const auto reach = [&](int axis) {
        return direction[axis] == 0 ? 0 : std::abs((limit[axis] - _keepOnScreenBorder) / direction[axis]);
    };
    const float x = reach(0), y = reach(1);
    // With edges at 500 and 300, the point (800, 600) has direction (0.8, 0.6) and reaches 625 and
    // 500; the smaller gives (400, 300). Straight to the right one reach is 0, so the larger is
    // taken.
    return direction * (x > 0 && y > 0 ? std::min(x, y) : std::max(x, y));
}

void FlowTransformTracker::SetIsOffscreen(bool isOffscreen) {
    _isOffscreen = isOffscreen;
    OnIsOffscreenChanged.Raise(isOffscreen);
}

Vector2 FlowTransformTracker::WorldToScreenAnchor(const Vector3& worldPoint, const Camera* camera) const {
    if (!camera) return {0, 0};
    const Vector3 pixels = camera->WorldToScreen(worldPoint);
    const Vector2 anchor = ViewportToAnchorPosition({Vector2(pixels) / GetEngine().Get<Canvases>().ScreenSize(), pixels.z});
    if (camera->IsOrthographic() || pixels.z >= 0) return anchor;
    // In perspective, what lies behind the camera is projected upside down, as if it were in view.
    const Vector2 side = anchor == Vector2(0, 0) ? Vector2(0, -1) : -Normalized(anchor);
    // A whole diagonal from the middle lies outside the canvas in every direction: at 1000 by 600
    // that is about 1166, while a corner is 583 away. KeptOnScreen can then bring it to the edge.
    return side * (_rootCanvas ? Length(_rootCanvas->Size()) : 0);
}

Vector2 FlowTransformTracker::ViewportToAnchorPosition(const Vector3& viewport) const {
    const Vector2 size = _rootCanvas ? _rootCanvas->Size() : Vector2(0, 0);
    // On a canvas of 1000 by 600, the viewport point (0.75, 0.5) becomes (250, 0).
    return Vector2(viewport) * size - size / 2.0f;
}

void FlowTransformTracker::CalculateWorldOffsetFromBounds() {
    if (!_targetTransform) return;
    // An empty optional is less than any number, so the first active renderer counts even if its
    // top is below zero.
    std::optional<float> top;
    for (const Renderer* renderer : _targetTransform->FindAllBelow<Renderer>())
        if (renderer->Object().IsActive()) top = std::max(top, std::optional(renderer->WorldBounds().Max.y));
    // Replaces the whole offset, x and z included: a top at 3 over a position at 1 gives 2. It
    // isn't measured again when the target changes its height.
    if (top) _worldOffset = {0, *top - _targetTransform->GetTransform().Position().y, 0};
}
