// What the learner's fingers do to the world, once the interface has had its share. Points are pixels from the lower left corner.
#pragma once
#include "Maths/Vector.h"

enum class PressPhase { Down, Up, Cancel };
enum class DragPhase { Begin, Move, End, Cancel };
enum class PinchPhase { Begin, Update, End };

struct InputTapEvent {
    Vector2 ScreenPosition{0, 0};
};
struct InputDragEvent {
    DragPhase Phase = DragPhase::Begin;
    Vector2 ScreenPosition{0, 0}, ScreenDelta{0, 0};
};
struct InputPinchEvent {
    PinchPhase Phase = PinchPhase::Begin;
    float DistanceDelta = 0;
};
struct InputPressEvent {
    PressPhase Phase = PressPhase::Down;
    Vector2 ScreenPosition{0, 0};
};
