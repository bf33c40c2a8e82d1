/*
 * Gives the object the camera's forward direction as its rotation, and disables itself without a
 * camera.
 */
#include "Board/LookAtCamera.h"

#include "Scene/SceneObject.h"

void LookAtCamera::LateUpdate() {
    const auto camera = _camera.Lock();
    if (!camera) return SetEnabled(false);
    GetTransform().SetRotation(LookRotation(camera->GetTransform().Forward()));
}
