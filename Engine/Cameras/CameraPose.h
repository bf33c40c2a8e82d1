/*
 * Describes what a camera sees as plain values and mixes two such views part by part.
 */
#pragma once
#include "Maths/Numbers.h"
#include "Maths/Vector.h"

struct CameraLens {
    float FieldOfView = 40;  // vertical, in degrees
    float Near = 0.3f, Far = 1000;
};

// All that decides what a camera sees.
struct CameraPose {
    Vector3 Position{0};
    Quaternion Rotation = NoRotation;
    CameraLens Lens{};
};

// The field of view is mixed in degrees, so halfway between 40 and 60 gives 50. Near and Far mix
// separately.
inline CameraPose Mix(const CameraPose& from, const CameraPose& to, float part) {
    return {Mix(from.Position, to.Position, part),
            Mix(from.Rotation, to.Rotation, part),
            {Mix(from.Lens.FieldOfView, to.Lens.FieldOfView, part), Mix(from.Lens.Near, to.Lens.Near, part),
             Mix(from.Lens.Far, to.Lens.Far, part)}};
}
