// Framing things on the ground, which is the plane y = 0.
#pragma once
#include "Cameras/CameraPose.h"
#include "Maths/Ray.h"

namespace MathUtils {

inline Vector2 OnGround(const Vector3& point) { return {point.x, point.z}; }

// Where a ray, or a camera's line of sight, meets the ground in front of it.
std::optional<Vector3> TryProjectToGround(const Ray& ray);
std::optional<Vector3> TryProjectToGround(const Vector3& position, const Quaternion& rotation);

// The point at that height from which a camera turned this way looks straight at the subject; none if it looks almost level, or
// away from it.
std::optional<Vector3> TryCentreOn(const Vector3& subject, const Quaternion& rotation, float height);

// Where a camera that is turned by `rotation` stands at the part u of its swing around the subject to the target pose. The
// distance shrinks by a steady factor, not by steady steps, so that the subject seems to grow evenly.
Vector3 GetArcPosition(const Vector3& subject, float fromDistance, const Quaternion& rotation, const Vector3& targetPosition,
                       const Quaternion& targetRotation, float u);

// The same for a view that comes from anywhere. The arc begins where that would have had the subject in its middle; how far the
// real start is from there fades out. None if there is no such place.
std::optional<CameraPose> TryCloseIn(const Vector3& subject, const CameraPose& from, const CameraPose& target, float u);

}  // namespace MathUtils
