#pragma once
#include "Maths/Bounds.h"

#include <optional>

// The direction has length 1.
struct Ray {
    Vector3 Origin{0}, Direction{0, 0, 1};

    Vector3 At(float distance) const { return Origin + Direction * distance; }

    // How far it is to the box; 0 from inside.
    std::optional<float> DistanceTo(const Bounds& box) const;
    // How far it is to the level plane at that height; nothing if the ray runs along it or away from it.
    std::optional<float> DistanceToLevel(float height) const;
};
