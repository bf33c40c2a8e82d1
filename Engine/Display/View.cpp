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
}

Vector3 View::WorldToScreen(const Vector3& point) const {
    const auto clip = _worldToClip * Vector4(point, 1);
    const Vector2 place = Vector2(clip) / (clip.w == 0 ? 1e-6f : clip.w) * 0.5f + 0.5f;
    return {place * _pixels, Dot(point - Position(), Direction())};
}

Vector3 View::ScreenToWorld(const Vector3& point) const {
    const auto ray = ScreenToRay(Vector2(point));
    const float first = Dot(ray.Origin - Position(), Direction());
    return ray.At((point.z - first) / Dot(ray.Direction, Direction()));
}

Ray View::ScreenToRay(Vector2 point) const {
    const Vector2 place = point / _pixels * 2.0f - 1.0f;
    const auto near = _clipToWorld * Vector4(place, -1, 1), far = _clipToWorld * Vector4(place, 1, 1);
    const Vector3 origin = Vector3(near) / near.w;
    return {origin, Normalized(Vector3(far) / far.w - origin)};
}

bool View::Shows(const Vector3& min, const Vector3& max, const Matrix4& place) const {
    const auto toClip = _worldToClip * place;
    int outside[6] = {};
    for (int corner = 0; corner < 8; ++corner) {
        const Vector3 point(corner & 1 ? max.x : min.x, corner & 2 ? max.y : min.y, corner & 4 ? max.z : min.z);
        const auto clip = toClip * Vector4(point, 1);
        for (int axis = 0; axis < 3; ++axis) {
            outside[axis] += clip[axis] < -clip.w;
            outside[axis + 3] += clip[axis] > clip.w;
        }
    }
    for (const int corners : outside) {
        if (corners == 8) return false;
    }
    return true;
}
