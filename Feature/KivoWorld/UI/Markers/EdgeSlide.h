#pragma once
#include "Maths/Vector.h"

#include <optional>

class Element;
class FreeArea;

// Where an element lies from the upper left corner of one that holds it, before any transform. The corner itself is included,
// since it is what a marker points at.
Rect BodyFromCorner(const Element& element, const Element& holder);

// Keeps a marker from being cut off or covered at the edges of the free area. It makes way, but only so far that it still stands
// by what it marks. Where that isn't enough it slides out.
class EdgeSlide {
public:
    explicit EdgeSlide(Vector2 longestShift) : _longestShift(longestShift) {}

    // Where the marker stands for a point of the world. Its body is measured from that point.
    Vector2 Place(Vector2 point, const Rect& body, FreeArea& area, float seconds);
    Vector2 Shift() const { return _shift; }
    bool IsLeaving() const { return _isLeaving; }
    // The next place doesn't go on from the last one.
    void Restart() { _away.reset(); }

private:
    Vector2 _longestShift;
    Vector2 _shift{0}, _wayOut{0};
    bool _isLeaving = false;
    std::optional<float> _away;  // 1 has left. The marker is only moved: new colors or sizes would be uploaded during a drag
};
