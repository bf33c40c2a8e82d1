/*
 * Turns a camera's place and lens settings into the View that the display draws with, and keeps
 * the camera in the display's list only while it is enabled.
 */
#include "Display/Camera.h"

#include "Runtime/Engine.h"

Camera* Camera::Main(Engine& engine) { return dynamic_cast<Camera*>(engine.Get<Display>().MainCamera()); }

void Camera::SetOrthographic(float halfHeight) {
    _orthographic = true;
    _halfHeight = halfHeight;
}

void Camera::SetPerspective(float fieldOfView) {
    _orthographic = false;
    _fieldOfView = fieldOfView;
}

void Camera::SetDepthRange(float near, float far) {
    _near = near;
    _far = far;
}

View Camera::GetView() const {
    // A camera with a texture sees in that texture's shape, whatever the size of the screen, so
    // its screen points are then pixels of the texture.
    return See(_target ? Vector2(_target->Width(), _target->Height()) : GetEngine().Get<Display>().Size());
}

View Camera::See(Vector2 pixels) const {
    const auto& place = GetTransform().ToWorld();
    return _orthographic ? View::Orthographic(place, pixels, _halfHeight, _near, _far)
                         : View::Perspective(place, pixels, _fieldOfView, _near, _far);
}

void Camera::OnEnabled() { GetEngine().Get<Display>().Add(*this); }
void Camera::OnDisabled() { GetEngine().Get<Display>().Remove(*this); }
