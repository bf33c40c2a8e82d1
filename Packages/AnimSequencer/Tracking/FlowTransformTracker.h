#pragma once
#include "Canvas/RectTransform.h"
#include "Messaging/Event.h"
#include "Scene/SceneObject.h"

class Camera;
class Canvas;

// Keeps its object over a target in every frame: an object of the world or of a canvas, a proxy, or a fixed point.
// On a canvas its object must be anchored at the middle. It can stay at the screen's edge while the target is outside.
class FlowTransformTracker : public Component, public ILateUpdate {
public:
    static constexpr int ExecutionOrder = 2000;  // after the camera has moved

    struct ScreenPadding {
        float Top = 0, Left = 0, Right = 0, Bottom = 0;
    };
    // The axes on which the object stays where it is.
    struct Constraints {
        bool X = false, Y = false, Z = false;
    };
    // Those that are left out stay as they are.
    struct Offsets {
        std::optional<Vector2> Screen;
        std::optional<Vector3> World, Local;
    };

    Event<bool> OnIsOffscreenChanged;
    Vector3 WorldPoint{0, 0, 0};  // the target with its offsets
    bool IsTargetUI = false;

    virtual void Track(const std::string& identifier, const Offsets& offsets = {});
    virtual void Track(SceneObject& worldTransform, const Offsets& offsets = {});
    virtual void TrackPosition(std::optional<Vector3> worldPosition, std::optional<Vector2> screenOffset = {}, bool isUI = false);
    virtual void ClearTracking();
    virtual void UpdateTracking();
    // Lifts the tracked point to the top of what is visible of the target.
    void CalculateWorldOffsetFromBounds();

    bool IsOffscreen() const { return _isOffscreen; }
    void SetIsOffscreen(bool isOffscreen);

    // Both count from the middle of the root canvas.
    Vector2 WorldToScreenAnchor(const Vector3& worldPoint, const Camera* camera) const;
    Vector2 ViewportToAnchorPosition(const Vector3& viewport) const;

    void LateUpdate() override;

protected:
    void OnCreated() override { Acquire(); }
    void OnStarted() override { Acquire(); }
    void OnEnabled() override { Acquire(); }

    virtual void AcquireStatics();
    virtual void AcquireTargetTransform();
    virtual void OnTrackingTransformLost() {}  // in each frame without a target
    virtual void SetTransformPosition(const Vector3& position);

private:
    void Acquire();
    void Retarget(const Offsets& offsets);
    void PlaceOnCanvas(RectTransform& rect);
    Vector2 AnchorOfInterfacePoint(RectTransform& rect) const;
    Vector2 KeptOnScreen(Vector2 point);

    bool _useProxyIdentifier = false;
    Ref<SceneObject> _targetTransform;
    std::string _proxyIdentifier;
    bool _shouldRespectTargetScale = false, _pixelPerfect = false;
    Vector3 _worldOffset{0, 0, 0}, _localOffset{0, 0, 0};
    Vector2 _screenOffset{0, 0};
    bool _transformFinalPositionToMainCameraSpace = false;  // from the canvas's camera, for an object that isn't on a canvas
    Constraints _axisConstraints;
    bool _keepOnScreen = false;
    ScreenPadding _offScreenPadding, _onScreenPadding;  // the edges at which the target leaves, and comes back
    float _keepOnScreenBorder = 0;

    Ref<Camera> _mainCamera, _uiCamera;
    Ref<Canvas> _rootCanvas;
    std::optional<Vector3> _targetPosition;
    bool _isOffscreen = false;

    using Self = FlowTransformTracker;

public:
    using Serialised =
        Members<Self, &Self::_useProxyIdentifier, &Self::_targetTransform, &Self::_proxyIdentifier,
                &Self::_shouldRespectTargetScale, &Self::_pixelPerfect, &Self::_worldOffset, &Self::_localOffset,
                &Self::_screenOffset, &Self::_transformFinalPositionToMainCameraSpace, &Self::_axisConstraints,
                &Self::_keepOnScreen, &Self::_offScreenPadding, &Self::_onScreenPadding, &Self::_keepOnScreenBorder>;
};
