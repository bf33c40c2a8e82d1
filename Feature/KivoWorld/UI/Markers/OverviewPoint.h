#pragma once
#include "Camera/ICameraController.h"
#include "Display/Camera.h"
#include "Elements/Documents.h"

#include <optional>

// Where a bubble or label that follows a point of the world stands in its panel: nowhere during a close-up, or if the point lies
// behind the camera.
inline std::optional<Vector2> OverviewPoint(const ICameraController& cameras, const Documents& documents, Vector3 position) {
    const Camera* camera = cameras.RenderCamera();
    if (!camera || cameras.CurrentState() != CameraState::Default) return {};
    const Vector3 point = camera->WorldToScreen(position);
    if (point.z <= 0) return {};
    return documents.ToPanel(point);
}
