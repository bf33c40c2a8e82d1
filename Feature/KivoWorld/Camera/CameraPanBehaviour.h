#pragma once
#include "Input/InputEvents.h"
#include "Messaging/MessageChannel.h"
#include "Records/Members.h"
#include "Scene/Component.h"

class ICameraController;
class IKivoWorldTrackingCoordinator;
class VirtualCamera;

// On a scene's default camera: lets the learner drag, fling and zoom it. The camera keeps its rotation, so it is described by
// the point of the ground that it aims at, as (x, z), and by its distance from there. It moves only while it is live.
class CameraPanBehaviour final : public Component, public ILateUpdate {
public:
    void Construct(ICameraController& cameraController, ISubscriber<InputPinchEvent>& pinches, ISubscriber<InputDragEvent>& drags,
                   ISubscriber<InputPressEvent>& presses, IKivoWorldTrackingCoordinator& trackingCoordinator,
                   const Clocks& clocks);

    void LateUpdate() override;

private:
    bool IsLive() const;
    void HandleDrag(const InputDragEvent& drag);
    void HoldStill();
    void BeginDrag();
    void MoveDrag(Vector2 screenDelta);
    void EndDrag();
    void CancelDrag();
    void HandlePinch(const InputPinchEvent& pinch);
    void AdoptPosition(const Vector3& position);
    Vector2 WithinSoftBounds(Vector2 point) const;
    void FitSoftBounds();

    float _panLerpSpeed = 20;                // per second
    float _flingRetentionPerSecond = 0.05f;  // the part of its speed that a fling has left after one second
    float _flingStrength = 1;
    float _maxFlingSpeed = 350;
    Vector2 _boundsMin{-34, -80}, _boundsMax{34, -20};  // of the aimed point
    float _zoomInAmount = 10, _zoomOutAmount = 20;      // from the distance at which the scene starts
    float _pinchSensitivity = 0.02f;                    // units of the world for each pixel
    float _zoomLerpSpeed = 15;
    Ref<VirtualCamera> _oculorCamera;
    // The z of somebody who speaks when the scene starts. A wide screen shows less of the ground, so there the view starts lower,
    // or their words would hide them.
    std::optional<float> _firstSpeakerZ;

    ICameraController* _cameraController = nullptr;
    IKivoWorldTrackingCoordinator* _trackingCoordinator = nullptr;
    const Clocks* _clocks = nullptr;

    Quaternion _fixedRotation = NoRotation;
    Vector3 _forward{0};
    Vector2 _panTarget{0}, _currentPosition{0};
    Vector2 _flingVelocity{0}, _worldEmaVelocity{0};
    // The bounds, widened to wherever somebody else has put the view. They shrink as the learner drags back in.
    Vector2 _softBoundsMin{0}, _softBoundsMax{0};
    float _currentDistance = 0, _targetDistance = 0, _zoomMin = 0, _zoomMax = 0;
    bool _isDragging = false, _didPanDuringDrag = false;
    double _dragStartTime = 0;

public:
    using Serialised =
        Members<CameraPanBehaviour, &CameraPanBehaviour::_panLerpSpeed, &CameraPanBehaviour::_flingRetentionPerSecond,
                &CameraPanBehaviour::_flingStrength, &CameraPanBehaviour::_maxFlingSpeed, &CameraPanBehaviour::_boundsMin,
                &CameraPanBehaviour::_boundsMax, &CameraPanBehaviour::_zoomInAmount, &CameraPanBehaviour::_zoomOutAmount,
                &CameraPanBehaviour::_pinchSensitivity, &CameraPanBehaviour::_zoomLerpSpeed, &CameraPanBehaviour::_oculorCamera,
                &CameraPanBehaviour::_firstSpeakerZ>;
};
