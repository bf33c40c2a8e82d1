#pragma once
#include "Display/Display.h"
#include "Display/View.h"
#include "Records/Members.h"
#include "Scene/Component.h"

// Sees the world from where its object is, looking forward.
class Camera final : public Component, public ICamera {
public:
    // The camera that draws the screen; null while none is enabled.
    static Camera* Main(Engine& engine);

    bool IsOrthographic() const { return _orthographic; }
    void SetOrthographic(float halfHeight);  // in units of the world
    void SetPerspective(float fieldOfView);  // vertical, in degrees
    float HalfHeight() const { return _halfHeight; }
    float FieldOfView() const { return _fieldOfView; }
    float Near() const { return _near; }
    float Far() const { return _far; }
    void SetDepthRange(float near, float far);

    Color Background() const override { return _background; }
    void SetBackground(Color color) { _background = color; }
    int Order() const override { return _order; }
    const Texture* DrawsInto() const override { return _target.get(); }
    void DrawInto(std::shared_ptr<Texture> target) { _target = std::move(target); }

    // The screen has its origin in the lower left corner; z is the distance in front of the camera, negative behind it.
    Vector3 WorldToScreen(const Vector3& point) const { return GetView().WorldToScreen(point); }
    Vector3 ScreenToWorld(const Vector3& point) const { return GetView().ScreenToWorld(point); }
    Ray ScreenToRay(Vector2 point) const { return GetView().ScreenToRay(point); }

    View GetView() const;
    View See(Vector2 pixels) const override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    bool _orthographic = false;
    float _halfHeight = 5, _fieldOfView = 60, _near = 0.3f, _far = 1000;
    Color _background = Color::Black;
    int _order = 0;
    std::shared_ptr<Texture> _target;

public:
    using Serialised = Members<Camera, &Camera::_orthographic, &Camera::_halfHeight, &Camera::_fieldOfView, &Camera::_near,
                               &Camera::_far, &Camera::_background, &Camera::_order>;
};
