#pragma once
#include "Maths/Vector.h"

#include <cstdint>
#include <vector>

class Clocks;

// Keeps the portraits at the edges of the screen apart: those that point the same way would cover each other.
class EdgePlaces final {
public:
    explicit EdgePlaces(const Clocks& clocks) : _clocks(clocks) {}

    // The free place nearest to the wanted one, along the axis of its edge (0 for x, 1 for y). It is taken until the next frame.
    Vector2 Take(Vector2 wanted, int axis, const Rect& area);

private:
    bool IsFree(Vector2 place) const;

    const Clocks& _clocks;
    std::uint32_t _frame = 0;
    std::vector<Vector2> _taken;
};
