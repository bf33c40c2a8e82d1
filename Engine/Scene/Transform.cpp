/*
 * Stores the pose relative to the parent and works out the world pose only when it is read. The
 * setters all end in SetLocalPose, which marks this transform and everything below it stale. The
 * next world read goes up through the parents, rebuilds what is stale and raises the revision.
 */
#include "Scene/Transform.h"

#include "Scene/SceneObject.h"

#include <glm/gtc/quaternion.hpp>
#include <glm/matrix.hpp>

void Transform::SetLocalPosition(const Vector3& position) { SetLocalPose(position, _rotation, _scale); }
void Transform::SetLocalRotation(const Quaternion& rotation) { SetLocalPose(_position, rotation, _scale); }
void Transform::SetLocalScale(const Vector3& scale) { SetLocalPose(_position, _rotation, scale); }

void Transform::SetLocalPose(const Vector3& position, const Quaternion& rotation, const Vector3& scale) {
    if (position == _position && rotation == _rotation && scale == _scale) return;
    _position = position;
    _rotation = rotation;
    _scale = scale;
    Moved();
}

Vector3 Transform::Position() const { return ToWorld()[3]; }

Quaternion Transform::Rotation() const {
    Update();
    return _worldRotation;
}

Vector3 Transform::LossyScale() const {
    // Undoing the rotation leaves the scale on the diagonal: with scale (2, 1, 1) and a quarter
    // turn, the first column becomes (2, 0, 0) again.
    const auto unturned = glm::mat3_cast(glm::conjugate(Rotation())) * glm::mat3(ToWorld());
    return {unturned[0].x, unturned[1].y, unturned[2].z};
}

void Transform::SetPosition(const Vector3& position) {
    const auto* parent = Parent();
    SetLocalPosition(parent ? parent->PointFromWorld(position) : position);
}

void Transform::SetRotation(const Quaternion& rotation) {
    const auto* parent = Parent();
    // The conjugate is the inverse only for unit quaternions, so the result is normalized to keep
    // rounding errors from adding up.
    SetLocalRotation(parent ? glm::normalize(glm::conjugate(parent->Rotation()) * rotation) : rotation);
}

void Transform::LookAt(const Vector3& target, const Vector3& up) { SetRotation(LookRotation(target - Position(), up)); }

const Matrix4& Transform::ToWorld() const {
    Update();
    return _toWorld;
}

Matrix4 Transform::FromWorld() const {
    const Matrix4& toWorld = ToWorld();
    // A matrix with determinant 0 has no inverse. Every point then maps to the parent's origin,
    // with w still 1, instead of to infinities.
    const bool flat = glm::determinant(toWorld) == 0;  // scaled to nothing, as things that are about to pop up
    return flat ? Matrix4(Vector4(0), Vector4(0), Vector4(0), Vector4(0, 0, 0, 1)) : glm::inverse(toWorld);
}

unsigned Transform::Revision() const {
    Update();
    return _revision;
}

void Transform::RemoveListener(ITransformListener& listener) { std::erase(_listeners, &listener); }

const Transform* Transform::Parent() const { return _object.Parent() ? &_object.Parent()->GetTransform() : nullptr; }

void Transform::Moved() {
    // If this one is stale, everything below it is too, and the listeners have been told, so the
    // walk can stop.
    if (_stale) return;
    _stale = true;
    for (ITransformListener* listener : _listeners) listener->OnMoved();
    for (SceneObject* child : _object.Children()) child->GetTransform().Moved();
}

void Transform::Update() const {
    if (!_stale) return;
    const Matrix4 local = Placed(_position, _rotation, _scale);
    const auto* parent = Parent();
    _toWorld = parent ? parent->ToWorld() * local : local;
    // The parent's field is fresh only because ToWorld() above has just updated it, so the order
    // of these two lines matters.
    _worldRotation = parent ? glm::normalize(parent->_worldRotation * _rotation) : _rotation;
    ++_revision;
    _stale = false;
}

// Solves for the local pose that gives this world pose under the current parent, so the parent
// must be set first.
void Transform::KeepWorldPose(const Matrix4& pose, const Quaternion& rotation) {
    const auto* parent = Parent();
    const Matrix4 local = parent ? parent->FromWorld() * pose : pose;
    const Quaternion turn = parent ? glm::normalize(glm::conjugate(parent->Rotation()) * rotation) : rotation;
    const auto unturned = glm::mat3_cast(glm::conjugate(turn)) * glm::mat3(local);
    SetLocalPose(local[3], turn, {unturned[0].x, unturned[1].y, unturned[2].z});
}
