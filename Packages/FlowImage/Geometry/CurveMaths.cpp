/*
 * Evaluates Bezier and Catmull-Rom curves, at a single t or as lists of samples. The spline itself
 * comes from FlowCurveMaths; the code here picks the four points that it needs. Both sampling
 * overloads get theirs from SplineSegment, while CatmullRomWithOvershoot makes up the missing
 * neighbours at the ends.
 */
#include "FlowImage/Geometry/CurveMaths.h"

#include "AnimSequencer/Paths/FlowCurveMaths.h"

namespace {

// The spline between a position and the next.
Vector3 SplineSegment(std::span<const Vector3> positions, int segment, bool isClosed, float t) {
    // A closed path wraps round, so the point before the first is the last. An open one repeats
    // its end points as the missing neighbours. Adding the count keeps index -1 out of the
    // remainder's negative range.
    const int count = int(positions.size());
    const auto at = [&](int index) { return positions[isClosed ? (index + count) % count : std::clamp(index, 0, count - 1)]; };
    return CurveMaths::CatmullRom(at(segment - 1), at(segment), at(segment + 1), at(segment + 2), t);
}

}  // namespace

Vector3 CurveMaths::Bezier(const Vector3& p0, const Vector3& p1, const Vector3& p2, float t) {
    return p0 + 2 * t * (p1 - p0) + t * t * (p0 - 2.0f * p1 + p2);
}

Vector3 CurveMaths::Bezier(const Vector3& p0, const Vector3& p1, const Vector3& p2, const Vector3& p3, float t) {
    const float rest = 1 - t;
    return rest * rest * rest * p0 + 3 * rest * rest * t * p1 + 3 * rest * t * t * p2 + t * t * t * p3;
}

Vector3 CurveMaths::CatmullRom(const Vector3& prev, const Vector3& start, const Vector3& end, const Vector3& next, float t) {
    return FlowCurveMaths::CatmullRom(prev, start, end, next, t);
}

Vector2 CurveMaths::CatmullRom(Vector2 p0, Vector2 p1, Vector2 p2, Vector2 p3, float t) {
    return CatmullRom(Vector3(p0, 0), Vector3(p1, 0), Vector3(p2, 0), Vector3(p3, 0), t);
}

std::vector<Vector3> CurveMaths::CatmullRom(std::span<const Vector3> positions, int interval, bool closeLoop) {
    std::vector<Vector3> samples;
    if (positions.empty() || interval < 1) return samples;
    // An open path of 4 points has 3 segments, a closed one 4. With an interval of 10 that makes
    // 31 or 41 samples.
    const int segments = int(positions.size()) - !closeLoop;
    for (int segment = 0; segment < segments; ++segment) {
        float t = 0;
        // Stops one step short of 1, as the next segment begins with that point. The last segment
        // has no successor, hence the extra point after the loops.
        for (int sample = 0; sample < interval; ++sample, t += 1.0f / float(interval))
            samples.push_back(SplineSegment(positions, segment, closeLoop, t));
    }
    samples.push_back(closeLoop ? positions.front() : positions.back());
    return samples;
}

void CurveMaths::CatmullRom(std::span<const Vector3> positions, std::span<Vector3> results, int interval) {
    auto result = results.begin();
    for (int segment = 0; segment + 1 < std::ssize(positions); ++segment) {
        float t = 0;
        // Here t runs from 0 to 1 inclusive, so inner points come twice. An interval of 1 divides
        // by zero, but only after the segment's single sample, so that t is never used. Results
        // beyond the last sample stay as they were.
        for (int sample = 0; sample < interval && result != results.end(); ++sample, t += 1.0f / float(interval - 1))
            *result++ = SplineSegment(positions, segment, false, t);
    }
}

Vector2 CurveMaths::CatmullRomWithOvershoot(std::span<const Vector2> path, float progress, float linearUndershoot,
                                            float linearOvershoot) {
    if (path.empty()) return {0, 0};
    // A progress of 2.25 lies a quarter of the way from point 2 to point 3.
    const long count = std::ssize(path), index = ToWhole(std::floor(progress));
    const auto at = [&](long wanted) { return path[std::clamp(wanted, 0L, count - 1)]; };
    const Vector2 p1 = at(index), p2 = at(index + 1);
    // A factor of 1 mirrors the neighbour across the end point; 0 repeats the end point.
    const Vector2 p0 = index <= 0 ? p1 - (p2 - p1) * linearUndershoot : at(index - 1);
    const Vector2 p3 = index + 2 < count ? at(index + 2) : p2 + (p2 - p1) * linearOvershoot;
    return CatmullRom(p0, p1, p2, p3, progress - std::floor(progress));
}
