#pragma once
#include "Maths/Bounds.h"
#include "Maths/Ray.h"

#include <array>
#include <optional>

// How a camera maps the world to the pixels of its picture. Screen points count pixels from the lower left corner.
class View {
public:
    // The matrix places the camera in the world; it looks forward along its z.
    static View Perspective(const Matrix4& camera, Vector2 pixels, float fieldOfView, float near,
                            float far);  // vertical, in degrees
    static View Orthographic(const Matrix4& camera, Vector2 pixels, float halfHeight, float near, float far);
    // The view for the interface: world coordinates are screen pixels.
    static View Screen(Vector2 pixels);

    const Matrix4& WorldToClip() const { return _worldToClip; }
    Vector3 Position() const { return _camera[3]; }
    Vector3 Direction() const { return _camera[2]; }
    Vector3 Right() const { return _camera[0]; }
    Vector3 Up() const { return _camera[1]; }
    Vector2 Pixels() const { return _pixels; }

    // z is the distance in front of the camera; negative behind it.
    Vector3 WorldToScreen(const Vector3& point) const;
    // The point that WorldToScreen would turn into this one.
    Vector3 ScreenToWorld(const Vector3& point) const;
    Ray ScreenToRay(Vector2 point) const;
    // Whether any of a box in the world may be seen.
    bool Shows(const Bounds& box) const;

private:
    View(const Matrix4& camera, const Matrix4& projection, Vector2 pixels);
    Matrix4 _camera{1}, _worldToClip, _clipToWorld;
    std::array<Vector4, 6> _planes;  // around what is seen, facing inwards
    Vector2 _pixels;
};
