#include "Camera/ICameraController.h"

#include "Cameras/CameraMixer.h"
#include "Display/Camera.h"
#include "Scene/SceneObject.h"

float ICameraController::MoveSecondsRemaining(float minSeconds, float elapsed) const {
    return std::max(TransitionSecondsRemaining(), minSeconds - elapsed);
}

Task<> ICameraController::FocusAndWaitForBlendAsync(Ref<VirtualCamera> camera, CancelToken token) {
    if (!camera) co_return;
    FocusOnObject(*camera.Lock());
    const Ref<CameraMixer> mixer = RenderCamera() ? RenderCamera()->Object().Find<CameraMixer>() : nullptr;
    if (!mixer) co_return;

    const auto isOff = [&] { return !mixer || !camera || !IsActiveCamera(camera); };
    co_await WaitUntil([&] { return isOff() || mixer.Lock()->LiveCamera() == camera; }, token);
    co_await NextFrame(token);
    if (!isOff() && IsTransitioning()) co_await WaitUntil([&] { return isOff() || !IsTransitioning(); }, token);
}
