#pragma once
#include "Maths/Vector.h"

// A box whose edges follow the axes.
struct Bounds {
    Vector3 Min{0}, Max{0};

    static Bounds Around(const Vector3& centre, const Vector3& extents) { return {centre - extents, centre + extents}; }

    Vector3 Centre() const { return (Min + Max) * 0.5f; }
    Vector3 Size() const { return Max - Min; }
    Vector3 Extents() const { return Size() * 0.5f; }

    // Touching counts.
    bool Overlaps(const Bounds& other) const;
    bool Contains(const Vector3& point) const { return Overlaps({point, point}); }

    void Enclose(const Bounds& other);
    void Enclose(const Vector3& point) { Enclose(Bounds{point, point}); }
    // The smallest box around this one after it was turned, scaled and moved.
    Bounds Transformed(const Matrix4& place) const;
};
