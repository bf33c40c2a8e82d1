#pragma once
#include "Maths/Vector.h"

#include <span>
#include <vector>

// Curves through points. No function clamps its t.
struct CurveMaths {
    static Vector3 Bezier(const Vector3& p0, const Vector3& p1, const Vector3& p2, float t);
    static Vector3 Bezier(const Vector3& p0, const Vector3& p1, const Vector3& p2, const Vector3& p3, float t);

    static Vector3 CatmullRom(const Vector3& prev, const Vector3& start, const Vector3& end, const Vector3& next, float t);
    static Vector2 CatmullRom(Vector2 p0, Vector2 p1, Vector2 p2, Vector2 p3, float t);
    // `interval` samples for each segment, and then the end point. None for an interval below 1.
    static std::vector<Vector3> CatmullRom(std::span<const Vector3> positions, int interval, bool closeLoop);
    // Fills `results` with `interval` samples for each segment, both of its ends included.
    static void CatmullRom(std::span<const Vector3> positions, std::span<Vector3> results, int interval);
    // The progress counts points. The two factors extend the first and the last segment to give the ends their tangents.
    static Vector2 CatmullRomWithOvershoot(std::span<const Vector2> path, float progress, float linearUndershoot,
                                           float linearOvershoot);
};
