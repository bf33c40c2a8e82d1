#pragma once
#include "Camera/CameraSignals.h"
#include "Camera/ViewUse.h"
#include "Messaging/MessageChannel.h"
#include "Records/Members.h"
#include "Scene/Component.h"

#include <optional>

class ICameraController;
class VirtualCamera;

// Glides the view across the town until the requested point is in the middle of the screen. Its camera is turned like the
// default one. A CameraPanEndedSignal answers each request; one that comes during a glide takes that over. While the view is
// still on its way back from a close-up, the glide waits for it.
class CameraGlideBehaviour final : public Component, public ILateUpdate {
public:
    void Construct(ICameraController& cameraController, ISubscriber<PanToPositionSignal>& panRequests,
                   IPublisher<CameraPanEndedSignal>& panEnded, const Clocks& clocks);

    void LateUpdate() override;

protected:
    void OnStarted() override;
    void OnDestroyed() override;

private:
    void HandleRequest(const PanToPositionSignal& request);
    void Begin(const PanToPositionSignal& request);
    void Advance();
    void EndPan(bool arrived);

    float _panLerpSpeed = 2;  // per second
    Ref<VirtualCamera> _camera;

    ICameraController* _cameraController = nullptr;
    ISubscriber<PanToPositionSignal>* _panRequests = nullptr;
    IPublisher<CameraPanEndedSignal>* _panEnded = nullptr;
    const Clocks* _clocks = nullptr;

    std::optional<PanToPositionSignal> _waiting;
    CancelToken _whileWaiting;
    Vector3 _toPosition{0}, _currentPosition{0};  // of the camera
    float _arrivalDistance = 0;
    ViewUse _view;
    bool _panning = false;

public:
    using Serialised = Members<CameraGlideBehaviour, &CameraGlideBehaviour::_panLerpSpeed, &CameraGlideBehaviour::_camera>;
};
