/*
 * Fades the marker only in a close-up that follows an overview seen since it left the pool;
 * _wasInOverview stays set until the next use.
 */
#include "UI/Markers/CloseUpFade.h"

#include "Camera/ICameraController.h"
#include "Elements/Document.h"
#include "Scene/SceneObject.h"

void CloseUpFade::LateUpdate() {
    const bool isCloseUp = _cameras->CurrentState() == CameraState::FocusedOnObject;
    if (!isCloseUp) _wasInOverview = true;
    SetFaded(isCloseUp && _wasInOverview);
}

void CloseUpFade::SetFaded(bool isFaded) { Object().Find<Document>()->Root().EnableClass("marker-root--faded", isFaded); }
