/*
 * Measures along a ray to boxes and level planes, giving nothing on a miss.
 */
#include "Maths/Ray.h"

#include "Maths/Numbers.h"

std::optional<float> Ray::DistanceTo(const Bounds& box) const {
    // Starting entry at 0 rules out a box wholly behind the origin, as its exit is negative.
    float entry = 0, exit = std::numeric_limits<float>::infinity();
    for (int axis = 0; axis < 3; ++axis) {
        const float toMin = box.Min[axis] - Origin[axis], toMax = box.Max[axis] - Origin[axis];
        // Along this axis the ray never moves, so it can only rule the box out; dividing could
        // give 0 / 0.
        if (Direction[axis] == 0) {
            if (toMin > 0 || toMax < 0) return {};
            continue;
        }
        entry = std::max(entry, std::min(toMin / Direction[axis], toMax / Direction[axis]));
        exit = std::min(exit, std::max(toMin / Direction[axis], toMax / Direction[axis]));
    }
    if (entry > exit) return {};
    return entry;
}

std::optional<float> Ray::DistanceToLevel(float height) const {
    if (Approximately(Direction.y, 0.0f)) return {};
    const float distance = (height - Origin.y) / Direction.y;
    if (distance <= 0) return {};
    return distance;
}
