/*
 * Declares the controller that weighs one default camera against at most one focus camera. Whoever
 * takes the view gets a ViewUse that ends when the view goes elsewhere, and others can watch
 * UntilTaken for the next camera that takes over.
 */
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
    ViewUse FocusOnObject(VirtualCamera& objectCamera) override;
    ViewUse EnterWorldLevelUp(VirtualCamera& levelUpCamera) override;
    // Leaves the state alone, so a camera that is taken during the overview still counts as
    // Default.
    ViewUse SetActiveCamera(VirtualCamera& camera) override { return Take(camera, _currentState); }
    ViewUse PresentUse() const override { return _activeFocusCamera ? ViewUse(_use) : ViewUse(); }
    CancelToken UntilTaken() const override { return _untilTaken; }
    void ResetToDefault() override;
    void UpdateDefaultCameraPosition(const Vector3& position) override;

private:
    VirtualCamera& DefaultCamera() const;
    ViewUse Take(VirtualCamera& camera, CameraState state);
    void LowerFocusCamera();
    void CentreDefaultCameraOnSubjectOf(const VirtualCamera& camera);

    // The focus camera is empty while the default camera has the view.
    Ref<VirtualCamera> _defaultCamera, _activeFocusCamera;
    Ref<Camera> _renderCamera;
    // Both are looked up on the render camera's object, and stay empty if it has none.
    Ref<CameraMixer> _mixer;
    Ref<CameraSplitBlend> _splitBlend;
    CameraState _currentState = CameraState::Default;
    CancelSource _use;  // of the active focus camera
    // Cancelled and replaced when a different camera is taken. A reset doesn't touch it.
    CancelSource _untilTaken;
    Event<Vector3> _onDefaultCameraPositionChanged;
};
