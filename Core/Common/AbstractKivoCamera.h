#pragma once
#include "Display/Camera.h"
#include "Scene/SceneObject.h"

// Base of components that steer the camera on their own object.
class AbstractKivoCamera : public Component {
public:
    // None if there is no camera on the object.
    ::Camera* Camera() {
        if (!_camera) _camera = Object().Find<::Camera>();
        return _camera.Lock().get();
    }

private:
    Ref<::Camera> _camera;
};
