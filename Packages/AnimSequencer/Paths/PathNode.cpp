/*
 * Supplies the poses that a path runs through. Cache resolves a node's object anew, draws its
 * random offset and may freeze its pose, while Refresh only fills in an object that is still
 * unknown. FinalPose then answers from the frozen pose, the live object or the fallback position,
 * in that order.
 */
#include "AnimSequencer/Paths/PathNode.h"

#include "AnimSequencer/Tracking/FlowTransformProxy.h"
#include "Maths/Random.h"

PathPose PathPose::Of(const SceneObject& object) {
    const Transform& transform = object.GetTransform();
    PathPose pose{.Position = transform.Position(), .Scale = transform.LocalScale(), .Rotation = transform.Rotation()};
    if (const auto* rect = object.Find<RectTransform>()) pose.RectSize = rect->SizeDelta();
    return pose;
}

void PathNode::SetTarget(Ref<SceneObject> target) {
    _useProxyIdentifier = false;
    _targetTransform = std::move(target);
}

void PathNode::SetTarget(std::string proxyIdentifier) {
    _useProxyIdentifier = true;
    _proxyIdentifier = std::move(proxyIdentifier);
}

void PathNode::Refresh() {
    if (!_resolved) _resolved = _useProxyIdentifier ? FlowTransformProxy::GetTransform(_proxyIdentifier) : _targetTransform;
}

void PathNode::Cache() {
    _resolved = nullptr;
    Refresh();
    // Without an object, the earlier offset and frozen pose stay as they were.
    if (!_resolved) return;
    const SceneObject* parent = _resolved->Parent();
    // The offset is drawn in the parent's space, but Point adds it to a world position.
    LocalOffset = parent ? parent->GetTransform().VectorToWorld(DrawOffset()) : DrawOffset();
    if (_cacheValuesOnPlay) Cached = PathPose::Of(*_resolved);
}

Vector3 PathNode::DrawOffset() const {
    Random& random = Random::Shared();
    // A radius of 10 gives -10 to 10, so a square is 20 wide.
    const auto along = [&] { return random.Between(-_radius, _radius); };
    switch (_shape) {
        case RandomOffsetShapes::Square:
            return {along(), along(), 0};
        case RandomOffsetShapes::HorizontalLine:
            return {along(), 0, 0};
        case RandomOffsetShapes::VerticalLine:
            return {0, along(), 0};
        default:
            return {random.InDisc() * _radius, 0};
    }
}

PathPose PathNode::FinalPose() const {
    if (Cached) return *Cached;
    return _resolved ? PathPose::Of(*_resolved) : PathPose{.Position = _fallbackPosition};
}
