/*
 * Hands out places along an axis so that those given in the same frame keep their distance, each
 * as near as possible to the wanted one. Earlier callers choose first, and the first call in a new
 * frame forgets the old places.
 */
#include "UI/QuestIndicator/EdgePlaces.h"

#include "Loop/Clocks.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

static constexpr float Spacing = 60;  // in panel units, a little more than a portrait is wide

Vector2 EdgePlaces::Take(Vector2 wanted, int axis, const Rect& area) {
    if (std::exchange(_frame, _clocks.FrameNumber()) != _clocks.FrameNumber()) _taken.clear();

    Vector2 nearest = wanted;  // where all is taken, two must share
    float shortestWay = std::numeric_limits<float>::infinity();
    const auto consider = [&](float along) {
        Vector2 place = wanted;
        place[axis] = along;
        const float way = std::abs(along - wanted[axis]);
        const bool isInArea = along >= area.Min()[axis] && along <= area.Max()[axis];
        if (way >= shortestWay || !isInArea || !IsFree(place)) return;
        nearest = place;
        shortestWay = way;
    };
    consider(wanted[axis]);
    for (const Vector2& taken : _taken) {
        const float across = taken[1 - axis] - wanted[1 - axis];
        if (std::abs(across) >= Spacing) continue;
        // The nearest places along the axis that are exactly Spacing away: 36 across leaves 48
        // along, since 36² + 48² = 60².
        const float along = std::sqrt(Spacing * Spacing - across * across);
        consider(taken[axis] - along);
        consider(taken[axis] + along);
    }
    _taken.push_back(nearest);
    return nearest;
}

bool EdgePlaces::IsFree(Vector2 place) const {
    // The half unit of slack keeps rounding from refusing a place computed to lie exactly Spacing
    // away.
    return std::ranges::none_of(_taken, [&](Vector2 taken) { return glm::distance(taken, place) < Spacing - 0.5f; });
}
