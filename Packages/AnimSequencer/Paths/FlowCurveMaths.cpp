/*
 * Blends points into a position on a curve, with no state kept between calls.
 */
#include "AnimSequencer/Paths/FlowCurveMaths.h"

#include <stdexcept>

#include <boost/container/small_vector.hpp>

Vector3 FlowCurveMaths::CatmullRom(const Vector3& prev, const Vector3& start, const Vector3& end, const Vector3& next, float t) {
    const float t2 = t * t, t3 = t2 * t;
    // The weights add up to 2, which the half brings back to 1. At t = 0 only start is left, at t
    // = 1 only end.
    return 0.5f * (prev * (-t + 2 * t2 - t3) + start * (2 - 5 * t2 + 3 * t3) + end * (t + 4 * t2 - 3 * t3) + next * (t3 - t2));
}

// De Casteljau's algorithm.
Vector3 FlowCurveMaths::Bezier(std::span<const Vector3> controlPoints, float t) {
    if (t < 0 || t > 1) throw std::invalid_argument("t: value can only range from 0 to 1");
    if (controlPoints.empty()) throw std::invalid_argument("controlPoints: doesn't contain any points");
    boost::container::small_vector<Vector3, 16> points(controlPoints.begin(), controlPoints.end());
    // Each pass blends neighbours and leaves one point fewer: 0, 10, 20 at t = 0.5 become 5, 15
    // and then 10.
    for (std::size_t count = points.size() - 1; count > 0; --count)
        for (std::size_t i = 0; i < count; ++i) points[i] = (1 - t) * points[i] + t * points[i + 1];
    return points.front();
}
