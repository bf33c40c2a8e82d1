#include "Board/BoardCameraFraming.h"

#include "Canvas/Canvas.h"
#include "Display/Display.h"
#include "Maths/Numbers.h"
#include "Runtime/Engine.h"

#include <algorithm>

void BoardCameraFraming::LateUpdate() {
    const auto camera = _camera.Lock();
    const auto topLeft = _markerTopLeft.Lock(), bottomRight = _markerBottomRight.Lock();
    if (!camera || !topLeft || !bottomRight) return;

    const Vector2 screen = GetEngine().Get<Display>().Size();
    const Vector2 first = topLeft->GetTransform().Position(), last = bottomRight->GetTransform().Position();
    const Vector2 half = glm::abs(last - first) * 0.5f / (1.0f - 2.0f * _screenMargin);
    const auto halfHeightWithin = [&](Vector2 room) { return screen.y * std::max(half.x / room.x, half.y / room.y); };
    const Vector2 clear = screen - 2.0f * CoveredCorner(screen);  // the board stays in the middle
    const float halfHeight = std::min(halfHeightWithin({clear.x, screen.y}), halfHeightWithin({screen.x, clear.y}));
    const Vector3 place((first + last) * 0.5f, camera->GetTransform().Position().z);
    if (place != camera->GetTransform().Position()) camera->GetTransform().SetPosition(place);
    if (!Approximately(halfHeight, camera->HalfHeight())) camera->SetOrthographic(halfHeight);
}

// How far the button reaches into the screen from the left and from the top, in pixels.
Vector2 BoardCameraFraming::CoveredCorner(Vector2 screen) const {
    const auto button = _cornerButton.Lock();
    if (!button) return Vector2(0);
    if (auto* canvas = button->Object().FindAbove<Canvas>()) canvas->Fit();  // which the interface pass would do only afterwards
    const Rect rect = button->GetRect();
    const Vector3 corner = button->GetTransform().PointToWorld({rect.Max().x, rect.Min().y, 0});
    return glm::clamp(Vector2(corner.x, screen.y - corner.y), Vector2(0), screen / 4.0f);
}
