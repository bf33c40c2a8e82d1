#pragma once
#include "Maths/Vector.h"

// Asks the camera to bring a point of the world to the middle of the screen.
struct PanToPositionSignal {
    Vector3 Position{0, 0, 0};
    float ArrivalDistance = 0;
};
// The answer, which can come before the request's publish returns.
struct CameraPanEndedSignal {
    bool Arrived = false;  // else refused, skipped or interrupted
};
