/*
 * Tests, grows and transforms boxes by their corners, or by centre and extents.
 */
#include "Maths/Bounds.h"

#include <glm/common.hpp>
#include <glm/vector_relational.hpp>

bool Bounds::Overlaps(const Bounds& other) const {
    return glm::all(glm::lessThanEqual(Min, other.Max)) && glm::all(glm::lessThanEqual(other.Min, Max));
}

void Bounds::Enclose(const Bounds& other) {
    Min = glm::min(Min, other.Min);
    Max = glm::max(Max, other.Max);
}

Bounds Bounds::Transformed(const Matrix4& place) const {
    Vector3 extents(0);
    // Absolute values keep a turn from shrinking the box: extents (1, 2, 3) turned 90 degrees
    // about z become (2, 1, 3).
    for (int axis = 0; axis < 3; ++axis) extents += glm::abs(Vector3(place[axis]) * Extents()[axis]);
    return Around(place * Vector4(Centre(), 1), extents);
}
