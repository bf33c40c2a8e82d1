/*
 * Places cameras by measuring back along a line of sight, either to the ground plane or to a
 * subject. TryCloseIn joins the pieces: TryCentreOn finds a start that has the subject in its
 * middle, GetArcPosition swings from there to the target, and the real start's offset is blended
 * out on top. A view with no usable answer comes back as an empty optional.
 */
#include "Camera/MathUtils.h"

#include "Maths/Numbers.h"

std::optional<Vector3> MathUtils::TryProjectToGround(const Ray& ray) {
    const auto distance = ray.DistanceToLevel(0);
    if (!distance) return {};
    return ray.At(*distance);
}

std::optional<Vector3> MathUtils::TryProjectToGround(const Vector3& position, const Quaternion& rotation) {
    return TryProjectToGround(Ray{position, Normalized(rotation * Axis::Forward)});
}

std::optional<Vector3> MathUtils::TryCentreOn(const Vector3& subject, const Quaternion& rotation, float height) {
    const Vector3 forward = rotation * Axis::Forward;
    if (std::abs(forward.y) <= 0.01f) return {};
    // With the subject at y = 0, a height of 10 and forward.y = -0.5, this gives 20 units back
    // along the view. With forward.y = 0.5 it gives -20, which is refused because the subject
    // would lie behind the camera.
    const float distance = (subject.y - height) / forward.y;
    if (distance < 0) return {};
    return subject - forward * distance;
}

Vector3 MathUtils::GetArcPosition(const Vector3& subject, float fromDistance, const Quaternion& rotation,
                                  const Vector3& targetPosition, const Quaternion& targetRotation, float u) {
    const Vector3 targetForward = targetRotation * Axis::Forward;
    const float toDistance = Dot(subject - targetPosition, targetForward);
    // From 40 to 10, the halfway point is 40 * 0.25^0.5 = 20, not 25. The power needs two positive
    // distances, so other cases are mixed linearly.
    const float distance = fromDistance > 0.01f && toDistance > 0.01f ? fromDistance * std::pow(toDistance / fromDistance, u)
                                                                      : Mix(fromDistance, toDistance, Clamp01(u));
    // How far the target pose is from having the subject in its middle. Added in full at u = 1, it
    // makes the arc end exactly at targetPosition.
    const Vector3 sideways = targetPosition - (subject - targetForward * toDistance);
    return subject - rotation * Axis::Forward * distance + sideways * u;
}

std::optional<CameraPose> MathUtils::TryCloseIn(const Vector3& subject, const CameraPose& from, const CameraPose& target,
                                                float u) {
    const auto centred = TryCentreOn(subject, from.Rotation, from.Position.y);
    if (!centred) return {};
    const Quaternion rotation = Mix(from.Rotation, target.Rotation, u);
    const Vector3 onArc = GetArcPosition(subject, Distance(*centred, subject), rotation, target.Position, target.Rotation, u);
    // At u = 0 the arc gives the centred point, so the full offset restores from.Position and the
    // move starts without a jump.
    return CameraPose{onArc + (from.Position - *centred) * (1 - Clamp01(u)), rotation};
}
