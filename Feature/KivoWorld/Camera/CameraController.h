#pragma once
#include "Camera/ICameraController.h"

class CameraMixer;
class CameraSplitBlend;

// Chooses by priority: the active focus camera stands one above the default camera, a released one below it.
class CameraController final : public ICameraController {
public:
    CameraState CurrentState() const override { return _currentState; }
    Camera* RenderCamera() const override;
    bool IsTransitioning() const override;
    float TransitionSecondsRemaining() const override;
    Event<Vector3>& OnDefaultCameraPositionChanged() override { return _onDefaultCameraPositionChanged; }

    void SetDefaultCamera(VirtualCamera& camera) override;
    void SetRenderCamera(const Ref<Camera>& camera) override;
    void FocusOnObject(VirtualCamera& objectCamera) override;
    void EnterWorldLevelUp(VirtualCamera& levelUpCamera) override;
    void SetActiveCamera(VirtualCamera& camera) override;
    bool IsActiveCamera(const Ref<VirtualCamera>& camera) const override { return camera == _activeFocusCamera; }
    void ResetToDefault() override;
    void UpdateDefaultCameraPosition(const Vector3& position) override;

private:
    VirtualCamera& DefaultCamera() const;
    void LowerFocusCamera();
    void CentreDefaultCameraOnSubjectOf(const VirtualCamera& camera);

    Ref<VirtualCamera> _defaultCamera, _activeFocusCamera;
    Ref<Camera> _renderCamera;
    Ref<CameraMixer> _mixer;
    Ref<CameraSplitBlend> _splitBlend;
    CameraState _currentState = CameraState::Default;
    Event<Vector3> _onDefaultCameraPositionChanged;
};
