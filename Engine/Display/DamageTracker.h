#pragma once
#include "Display/Fingerprint.h"
#include "Maths/Vector.h"

#include <optional>
#include <vector>

// Finds the rectangle of the screen in which a frame differs from the one that was painted before it.
class DamageTracker {
public:
    // The background is whatever lies beneath the screen's own items. The result is in whole pixels from the lower left corner;
    // there is none if the background has changed, or nothing has.
    std::optional<Rect> Compare(const Fingerprint& background, const DrawList& items, Vector2 screen);

private:
    struct Painted {
        Fingerprint Content;
        Rect Area;
        bool IsAnimated = false;
    };

    Fingerprint _background;
    std::vector<Painted> _before, _now;
};
