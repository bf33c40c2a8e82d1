// Keeps the two corners of the board in the picture, whatever the shape of the screen.
#pragma once
#include "Canvas/RectTransform.h"
#include "Display/Camera.h"
#include "Scene/SceneObject.h"

class BoardCameraFraming final : public Component, public ILateUpdate {
public:
    void LateUpdate() override;

private:
    Vector2 CoveredCorner(Vector2 screen) const;

    Ref<Camera> _camera;
    Ref<SceneObject> _markerTopLeft, _markerBottomRight;
    Ref<RectTransform> _cornerButton;  // at the upper left of the screen; the board stays beside or below it
    Vector2 _screenMargin{0.02f};      // a part of the screen, on each side

public:
    using Serialised =
        Members<BoardCameraFraming, &BoardCameraFraming::_camera, &BoardCameraFraming::_markerTopLeft,
                &BoardCameraFraming::_markerBottomRight, &BoardCameraFraming::_cornerButton, &BoardCameraFraming::_screenMargin>;
};
