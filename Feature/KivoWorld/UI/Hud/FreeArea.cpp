/*
 * Works out which part of the screen is free and how far a floating body must move to lie in it.
 * Covers are held weakly and measured anew on each call. Get also moves the gliding upper edge,
 * and ShiftIntoSight builds on it.
 */
#include "UI/Hud/FreeArea.h"

#include "Elements/Documents.h"
#include "Loop/Clocks.h"

#include <algorithm>

namespace {

constexpr float Gap = 8;           // to the edges, and to what covers the screen
constexpr float GlideSpeed = 600;  // units a second

}  // namespace

Vector2 FreeArea::Screen() const { return _documents.Screen().Size(); }

// Every marker asks in every frame, so there is no list of their places.
template <class Action>
void FreeArea::ForEachCover(const Action& action) {
    std::erase_if(_covers, [](const auto& element) { return element.expired(); });
    for (const auto& element : _covers)
        if (const auto cover = element.lock(); cover->IsShown()) action(cover->WorldBounds());
}

Rect FreeArea::Get() {
    const Rect safe = _documents.Screen().SafeArea();
    float top = safe.Y, bottom = safe.Max().y;
    ForEachCover([&](const Rect& place) {
        // A cover counts as upper or lower by its centre and trims that side over the whole width.
        if (place.Centre().y < safe.Centre().y)
            top = std::max(top, place.Max().y);
        else
            bottom = std::min(bottom, place.Y);
    });
    const double now = _clocks.Unscaled();
    // The first call may move the whole way, so the edge starts in place. Later, 0.1 seconds allow
    // 60 units, and a second call at the same time allows none, so many callers don't speed it up.
    const float step = _measuredAt < 0 ? top : float(now - _measuredAt) * GlideSpeed;
    _measuredAt = now;
    _top += std::clamp(top - _top, -step, step);
    return Rect::Between({safe.X + Gap, _top + Gap}, {safe.Max().x - Gap, bottom - Gap});
}

Vector2 FreeArea::ShiftIntoSight(Vector2 point, const Rect& body) {
    const Rect area = Get();
    const float bottom = _documents.Screen().SafeArea().Max().y - Gap;
    // The allowed shifts run from least to most. For an area from 8 to 392, a point at 380 and a
    // body from -50 to 50 they are -322 to -38, and the one nearest to zero is -38.
    const Vector2 least = area.Min() - point - body.Min();
    const Vector2 most = Vector2(area.Max().x, bottom) - point - body.Max();
    const auto along = [&](int axis) {
        const bool isTooLarge = least[axis] > most[axis];
        return isTooLarge ? (least[axis] + most[axis]) / 2 : std::clamp(0.0f, least[axis], most[axis]);
    };
    return {along(0), along(1)};
}

float FreeArea::LiftOverButtons(Vector2 point, const Rect& body) {
    const Rect place = Rect::Between(point + body.Min() - Gap, point + body.Max() + Gap);
    const float middle = Screen().y / 2;
    float lift = 0;
    ForEachCover([&](const Rect& cover) {
        // Only covers that begin in the lower half count, and the largest lift clears them all.
        if (cover.Y > middle && cover.Overlaps(place)) lift = std::max(lift, place.Max().y - cover.Y);
    });
    return lift;
}
