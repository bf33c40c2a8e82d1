#pragma once
#include "Camera/CameraState.h"
#include "Camera/ViewUse.h"
#include "Maths/Vector.h"
#include "Messaging/Event.h"
#include "Tasks/Task.h"

class Camera;
class VirtualCamera;

// Decides which virtual camera the world is seen through: the scene's default one, or one focus camera raised above it.
// Whatever raises, lowers or moves a camera throws InvalidOperation while there is no default camera.
class ICameraController : public Living {
public:
    virtual ~ICameraController() = default;

    virtual CameraState CurrentState() const = 0;
    // The one that draws the world; none between scenes.
    virtual Camera* RenderCamera() const = 0;
    // From the moment in which another view is asked for until the picture has arrived.
    virtual bool IsTransitioning() const = 0;
    virtual float TransitionSecondsRemaining() const = 0;
    virtual Event<Vector3>& OnDefaultCameraPositionChanged() = 0;

    // For the scope of a scene, when it is built.
    virtual void SetDefaultCamera(VirtualCamera& camera) = 0;
    virtual void SetRenderCamera(const Ref<Camera>& camera) = 0;

    // Coming from the overview, that is centred on the camera's subject, which is where the way back then ends.
    virtual ViewUse FocusOnObject(VirtualCamera& objectCamera) = 0;
    virtual ViewUse EnterWorldLevelUp(VirtualCamera& levelUpCamera) = 0;
    // Leaves the state as it is.
    virtual ViewUse SetActiveCamera(VirtualCamera& camera) = 0;
    // Of the active focus camera, whoever raised it.
    virtual ViewUse PresentUse() const = 0;
    // Ends as soon as a focus camera takes the view from whatever has it now. The overview's return doesn't count.
    virtual CancelToken UntilTaken() const = 0;

    virtual void ResetToDefault() = 0;
    // Brings the overview back, unless the use has ended: then the view is somebody else's.
    void GiveBack(const ViewUse& use);
    virtual void UpdateDefaultCameraPosition(const Vector3& position) = 0;

    // What is left of an effect that lasts as long as the camera's move, and at least minSeconds.
    float MoveSecondsRemaining(float minSeconds, float elapsed) const;
    // Ends when the view has arrived, or when the use has ended.
    Task<> WaitForBlendAsync(ViewUse use, CancelToken token);
};
