#pragma once
#include "Maths/Vector.h"

#include <array>

class Material;
class Mesh;
class View;

// Places are built to be seen from the south and from above. Nearly half of all triangles face away from every such view: they
// cast shadows, and are seen when a close-up turns the camera, but needn't be drawn otherwise.
class UsualSight {
public:
    // Whether all that a view shows is seen from the usual directions.
    static bool Covers(const View& view);

    // For the triangles of a mesh at this place, which must not mirror them.
    explicit UsualSight(const Matrix4& place);
    bool Shows(const Mesh& mesh, const std::uint32_t* triangle) const;

private:
    std::array<Vector3, 4> _toEye;  // the directions between which all others lie, in the mesh's own space
};
