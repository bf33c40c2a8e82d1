#pragma once
#include "Maths/Vector.h"

#include <array>

class Mesh;
class View;

// Places are built to be seen from the south and from above. Nearly half of all triangles face away from every such view: they
// cast shadows, and are seen when a close-up turns the camera, but needn't be drawn otherwise.
class UsualSight {
public:
    // The narrowest that covers a view. If none does, the widest.
    static UsualSight Of(const View& view);
    // Whether all that a view shows is seen from the usual directions.
    bool Covers(const View& view) const;

    // The directions between which all others lie, in the space of a mesh at this place. It must not be a mirrored one.
    using Directions = std::array<Vector3, 4>;
    Directions ToEye(const Matrix4& place) const;
    static bool Shows(const Directions& toEye, const Mesh& mesh, const std::uint32_t* triangle);

private:
    UsualSight(float pitch, Vector2 spread);
    glm::mat3 _turn;
    Vector2 _spread;  // to the sides, and up and down, at a distance of 1
};
