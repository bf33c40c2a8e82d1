/*
 * Turns drag events into moves of one token. A drag's beginning casts a ray to find a token and
 * fixes its height, each move puts it where the finger's ray meets that height, and the end lets
 * it go to settle. Between events only the token and the height are kept.
 */
#include "MiniGame/WordSort/WordTokenDragController.h"

#include "Camera/ICameraController.h"
#include "Display/Camera.h"
#include "MiniGame/WordSort/WordToken.h"
#include "Physics/Physics.h"
#include "Scene/SceneObject.h"

namespace {

constexpr float LiftTowardsCamera = 0.5f;

}  // namespace

void WordTokenDragController::Start() {
    _drags.Subscribe(*this, [this](const InputDragEvent& drag) { HandleDrag(drag); });
}

void WordTokenDragController::HandleDrag(const InputDragEvent& drag) {
    // The pool may have taken the token out of the hand, and even dealt it again as another word.
    if (_draggedToken && !(_draggedToken->IsActive() && _draggedToken->IsHeld())) _draggedToken = nullptr;
    switch (drag.Phase) {
        case DragPhase::Begin:
            // If the first event comes at x = 130 with a delta of 30, the ray goes through 100,
            // where the finger was before.
            return TryPickToken(drag.ScreenPosition - drag.ScreenDelta);  // a quick finger has left the token by now
        case DragPhase::Move:
            return MoveDraggedToken(drag.ScreenPosition);
        case DragPhase::End:
        case DragPhase::Cancel:
            return ReleaseDraggedToken();
    }
}

std::optional<Ray> WordTokenDragController::RayThrough(Vector2 screenPosition) const {
    const Camera* camera = _cameraController.RenderCamera();
    return camera ? std::optional(camera->GetView().ScreenToRay(screenPosition)) : std::nullopt;
}

void WordTokenDragController::TryPickToken(Vector2 screenPosition) {
    const auto ray = RayThrough(screenPosition);
    const auto hit = ray ? _physics.Raycast(*ray) : std::nullopt;
    WordToken* token = hit ? hit->Object().FindAbove<WordToken>() : nullptr;
    // The ray can also hit something that isn't part of a token, such as the board.
    if (!token) return;

    const Vector3 position = token->GetTransform().Position();
    // The camera can't be null here, since there would have been no ray without it.
    const Vector3 camera = _cameraController.RenderCamera()->GetTransform().Position();
    // Only the height of the lifted point is used. A camera straight above gives the full 0.5, a
    // slanted one less.
    _dragHeight = (position + Normalized(camera - position) * LiftTowardsCamera).y;
    _draggedToken = *token;
    token->SetHeld(true);
    _sfx.Play(_sounds.PickUp);
}

void WordTokenDragController::MoveDraggedToken(Vector2 screenPosition) {
    const auto ray = RayThrough(screenPosition);
    if (!_draggedToken || !ray) return;
    // A ray that doesn't meet the level leaves the token where it is.
    if (const auto distance = ray->DistanceToLevel(_dragHeight)) _draggedToken->GetTransform().SetPosition(ray->At(*distance));
}

void WordTokenDragController::ReleaseDraggedToken() {
    const auto token = std::exchange(_draggedToken, nullptr);
    if (!token) return;
    token->SetHeld(false);
    token->BeginWaitToSettle();
    _sfx.Play(_sounds.PutDown);
}
