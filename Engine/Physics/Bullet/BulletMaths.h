// Converts between our vectors and Bullet's. Collisions come out the same in a mirror, so left-handed space is passed as it is.
#pragma once
#include "Maths/Vector.h"

#include <LinearMath/btTransform.h>

inline btVector3 ToBullet(const Vector3& vector) { return {vector.x, vector.y, vector.z}; }
inline Vector3 FromBullet(const btVector3& vector) { return {vector.x(), vector.y(), vector.z()}; }
inline Quaternion FromBullet(const btQuaternion& rotation) {
    return Quaternion(rotation.w(), rotation.x(), rotation.y(), rotation.z());
}

inline btTransform ToBullet(const Vector3& position, const Quaternion& rotation) {
    return btTransform(btQuaternion(rotation.x, rotation.y, rotation.z, rotation.w), ToBullet(position));
}
