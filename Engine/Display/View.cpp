/*
 * Works out the matrices between world and clip space once, when a view is made, and answers later
 * questions from them. The factories differ in projection, but each is left-handed with clip depth
 * from -1 to 1. Points go to pixels by a division by w, and pixels come back as rays from the near
 * plane towards the far one.
 */
#include "Display/View.h"

#include <glm/ext/matrix_clip_space.hpp>
#include <glm/trigonometric.hpp>

View View::Perspective(const Matrix4& camera, Vector2 pixels, float fieldOfView, float near, float far) {
    return {camera, glm::perspectiveLH_NO(glm::radians(fieldOfView), pixels.x / pixels.y, near, far), pixels};
}

View View::Orthographic(const Matrix4& camera, Vector2 pixels, float halfHeight, float near, float far) {
    const float halfWidth = halfHeight * pixels.x / pixels.y;
    return {camera, glm::orthoLH_NO(-halfWidth, halfWidth, -halfHeight, halfHeight, near, far), pixels};
}

View View::Screen(Vector2 pixels) {
    constexpr float depth = 10'000;  // room for what tilts and turns
    return {Matrix4(1), glm::orthoLH_NO(0.0f, pixels.x, 0.0f, pixels.y, -depth, depth), pixels};
}

View::View(const Matrix4& camera, const Matrix4& projection, Vector2 pixels) : _pixels(pixels) {
    // A camera's scale must not stretch its picture.
    for (int axis = 0; axis < 3; ++axis) _camera[axis] = Vector4(Normalized(Vector3(camera[axis])), 0);
    _camera[3] = camera[3];
    _worldToClip = projection * glm::inverse(_camera);
    _clipToWorld = glm::inverse(_worldToClip);
    const Matrix4 rows = glm::transpose(_worldToClip);
    // A point is inside when -w <= x <= w, so row 3 plus or minus row 0 must not give less than
    // zero; y and z work alike. Shows needs only the sign, so the planes aren't normalised.
    _planes = {rows[3] + rows[0], rows[3] - rows[0], rows[3] + rows[1], rows[3] - rows[1], rows[3] + rows[2], rows[3] - rows[2]};
}

Vector3 View::WorldToScreen(const Vector3& point) const {
    const auto clip = _worldToClip * Vector4(point, 1);
    const Vector2 place = Vector2(clip) / (clip.w == 0 ? 1e-6f : clip.w) * 0.5f + 0.5f;
    return {place * _pixels, Dot(point - Position(), Direction())};
}

Vector3 View::ScreenToWorld(const Vector3& point) const {
    const auto ray = ScreenToRay(Vector2(point));
    const float first = Dot(ray.Origin - Position(), Direction());
    // z is a depth along the camera's direction, so a slanting ray has to go further than the
    // difference in depth.
    return ray.At((point.z - first) / Dot(ray.Direction, Direction()));
}

Ray View::ScreenToRay(Vector2 point) const {
    const Vector2 place = point / _pixels * 2.0f - 1.0f;
    const auto near = _clipToWorld * Vector4(place, -1, 1), far = _clipToWorld * Vector4(place, 1, 1);
    const Vector3 origin = Vector3(near) / near.w;
    return {origin, Normalized(Vector3(far) / far.w - origin)};
}

bool View::Shows(const Bounds& box) const {
    for (const Vector4& plane : _planes) {
        // Picks the corner furthest along the plane's normal: if even that is outside, the whole
        // box is.
        const float x = plane.x > 0 ? box.Max.x : box.Min.x, y = plane.y > 0 ? box.Max.y : box.Min.y,
                    z = plane.z > 0 ? box.Max.z : box.Min.z;
        if (plane.x * x + plane.y * y + plane.z * z + plane.w < 0) return false;
    }
    return true;
}
