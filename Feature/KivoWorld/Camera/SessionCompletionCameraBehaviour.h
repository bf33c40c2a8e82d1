#pragma once
#include "Camera/ViewUse.h"
#include "Records/Members.h"
#include "Scene/Component.h"
#include "Tweens/Tween.h"

class ICameraController;
class VirtualCamera;

// Slowly pulls back from whatever is in view while the end of a session is celebrated.
class SessionCompletionCameraBehaviour final : public Component {
public:
    void Construct(ICameraController& cameraController) { _cameraController = &cameraController; }

    void Play();
    // Leaves the view alone if another camera has taken over.
    void ResetCamera();

private:
    Ref<VirtualCamera> _camera;
    float _pullbackSeconds = 5;
    float _minimumPullbackDistance = 2;
    float _pullbackHeightMultiplier = 0.2f;  // the higher the camera, the farther it goes

    ICameraController* _cameraController = nullptr;
    ViewUse _view;
    Tween _pullbackMotion;

public:
    using Serialised =
        Members<SessionCompletionCameraBehaviour, &SessionCompletionCameraBehaviour::_camera,
                &SessionCompletionCameraBehaviour::_pullbackSeconds, &SessionCompletionCameraBehaviour::_minimumPullbackDistance,
                &SessionCompletionCameraBehaviour::_pullbackHeightMultiplier>;
};
