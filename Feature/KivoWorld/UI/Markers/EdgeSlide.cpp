/*
 * Shifts a marker into the free area up to a limit, and slides it off the screen when that limit
 * or a button is in the way.
 */
#include "UI/Markers/EdgeSlide.h"

#include "Maths/Numbers.h"
#include "UI/Hud/FreeArea.h"

#include <algorithm>

Rect BodyFromCorner(const Element& element, const Element& holder) {
    Vector2 corner(0);
    for (const Element* part = &element; part && part != &holder; part = part->Parent()) corner += part->Bounds().Min();
    // A card of 80 by 80 at (-40, -90) gives a body from (-40, -90) to (40, 0), stretched down to
    // the corner.
    return Rect::Between(glm::min(corner, Vector2(0)), glm::max(corner + element.Bounds().Size(), Vector2(0)));
}

static constexpr float SlideSeconds = 0.15f, ShadowWidth = 16;

Vector2 EdgeSlide::Place(Vector2 point, const Rect& body, FreeArea& area, float seconds) {
    const Vector2 wanted = area.ShiftIntoSight(point, body);
    _shift = glm::clamp(wanted, -_longestShift, _longestShift);
    const Vector2 place = point + _shift;
    const bool isOnButton = area.LiftOverButtons(place, body) > 0;
    _isLeaving = _shift != wanted || isOnButton;
    if (_isLeaving) {
        const int axis = _shift.x != wanted.x ? 0 : 1;
        const bool goesBack = wanted[axis] > 0 && (axis == 0 || !isOnButton);  // to the left or upwards
        _wayOut = Vector2(0);
        // With place.x 30 and body.Max().x 40, the way out is -86: 70 to clear the left edge and
        // 16 for the shadow.
        _wayOut[axis] = goesBack ? std::min(0.0f, -(place + body.Max())[axis] - ShadowWidth)
                                 : std::max(0.0f, (area.Screen() - place - body.Min())[axis] + ShadowWidth);
    }
    const float step = seconds / SlideSeconds;
    // The first placement jumps to 0 or 1. After that, a frame of 0.03 seconds moves it by 0.2,
    // and _wayOut is kept for the way back.
    _away = _away ? Clamp01(*_away + (_isLeaving ? step : -step)) : float(_isLeaving);
    return place + *_away * _wayOut;
}
