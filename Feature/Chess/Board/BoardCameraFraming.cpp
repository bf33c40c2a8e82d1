#include "Board/BoardCameraFraming.h"

#include "Display/Display.h"
#include "Maths/Numbers.h"
#include "Runtime/Engine.h"

#include <algorithm>

void BoardCameraFraming::LateUpdate() {
    const auto camera = _camera.Lock();
    const auto topLeft = _markerTopLeft.Lock(), bottomRight = _markerBottomRight.Lock();
    const Vector2 screen = GetEngine().Get<Display>().Size();
    if (!camera || !topLeft || !bottomRight || screen.x <= 0 || screen.y <= 0) return;

    const Vector2 first = topLeft->GetTransform().Position(), last = bottomRight->GetTransform().Position();
    const Vector2 half = glm::abs(last - first) * 0.5f / (1 - 2 * _screenMargin);
    const float halfHeight = std::max(half.y, half.x * screen.y / screen.x);
    const Vector3 place((first + last) * 0.5f, camera->GetTransform().Position().z);
    if (place != camera->GetTransform().Position()) camera->GetTransform().SetPosition(place);
    if (!Approximately(halfHeight, camera->HalfHeight())) camera->SetOrthographic(halfHeight);
}
