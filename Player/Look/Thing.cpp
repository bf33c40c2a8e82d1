/*
 * Finds where a thing can be touched or dragged by probing a fixed grid of points and asking the
 * thing's own callbacks about them. Both searches clip the area first and then go from its middle
 * outwards, so the first point that qualifies is the nearest to the middle among those probed.
 */
#include "Look/Thing.h"

#include <algorithm>

namespace {

// The points of a grid over the area, from its middle outwards.
std::vector<Vector2> PointsIn(const Rect& area) {
    // Built once: 9 by 9 offsets from -4/9 to 4/9 of the size, so no point lies on the very edge.
    static const std::vector<Vector2> offsets = [] {
        constexpr int Rings = 4;
        std::vector<Vector2> all;
        for (int y = -Rings; y <= Rings; ++y)
            for (int x = -Rings; x <= Rings; ++x) all.push_back(Vector2(x, y) / float(2 * Rings + 1));
        std::ranges::stable_sort(all, {}, [](Vector2 offset) { return offset.x * offset.x + offset.y * offset.y; });
        return all;
    }();
    if (area.Width <= 0 || area.Height <= 0) return {};
    std::vector<Vector2> points = offsets;
    for (Vector2& point : points) point = area.Centre() + point * area.Size();
    return points;
}

}  // namespace

Rect Intersection(const Rect& a, const Rect& b) {
    const Vector2 min = glm::max(a.Min(), b.Min());
    // The outer max keeps the size from going negative. For spans 0 to 10 and 20 to 30, min is 20
    // and the upper end becomes 20 instead of 10, so the width is 0 and PointsIn returns nothing.
    return Rect::Between(min, glm::max(min, glm::min(a.Max(), b.Max())));
}

Rect Thing::AreaInView() const { return Intersection(Area, Window); }

std::optional<Vector2> Thing::TouchPoint() const {
    std::optional<Vector2> nextBest;
    for (const Vector2& point : PointsIn(AreaInView())) {
        const Reach reach = ReachAt(point);
        if (reach == Reach::Exactly) return point;
        // Only the first partial hit is kept, and it counts only if no point in the whole grid is
        // reached exactly.
        if (reach == Reach::Partly && !nextBest) nextBest = point;
    }
    return nextBest;
}

std::optional<Vector2> Thing::DragPoint(Vector2 way) const {
    // Start points are limited to those whose end is in the window too. With a window from 0 to
    // 100 and a way of 30, the shifted one spans -30 to 70, so a drag starts between 0 and 70 and
    // ends by 100.
    const Rect shifted{Window.X - way.x, Window.Y - way.y, Window.Width, Window.Height};
    for (const Vector2& point : PointsIn(Intersection(Window, shifted)))
        if (StartsDragAt(point)) return point;
    return {};
}
