/*
 * Takes over the view with a camera of its own that starts exactly where the rendered one is, then
 * moves it straight backwards. The use of the view that Play stores is what ResetCamera gives
 * back.
 */
#include "Camera/SessionCompletionCameraBehaviour.h"

#include "Camera/ICameraController.h"
#include "Cameras/VirtualCamera.h"
#include "Display/Camera.h"
#include "Runtime/Engine.h"
#include "Tweens/Tweens.h"

void SessionCompletionCameraBehaviour::Play() {
    // An earlier pullback would otherwise go on moving the same camera.
    _pullbackMotion.Cancel();
    const Camera* view = _cameraController->RenderCamera();
    if (!view) return;

    const Vector3 start = view->GetTransform().Position();
    _camera->GetTransform().SetPosition(start);
    _camera->GetTransform().SetRotation(view->GetTransform().Rotation());
    _camera->SetLens({view->FieldOfView(), view->Near(), view->Far()});
    // The pose and lens are copied before this, so that the takeover starts from the same picture.
    _view = _cameraController->FocusOnObject(*_camera.Lock());

    // From a height of 20 it goes back 4. From a height of 5 the product is 1, so the minimum of 2
    // applies.
    const float distance = std::max(_minimumPullbackDistance, start.y * _pullbackHeightMultiplier);
    const Vector3 end = start - view->GetTransform().Forward() * distance;
    const auto place = [this](const Vector3& position) { _camera->GetTransform().SetPosition(position); };
    _pullbackMotion = GetEngine()
                          .Get<Tweens>()
                          .Play(*this, start, end, _pullbackSeconds, place, Curve::EaseInOut(0, 0, 1, 1))
                          .IgnoreTimeScale();
}

void SessionCompletionCameraBehaviour::ResetCamera() {
    _pullbackMotion.Cancel();
    _cameraController->GiveBack(_view);
}
