// The shape of a collider at its size in the world, around its centre and before it is turned.
#pragma once
#include "Maths/Vector.h"

#include <memory>
#include <variant>

class Mesh;

struct SolidBox {
    Vector3 Extents{0};
    bool operator==(const SolidBox&) const = default;
};
struct SolidSphere {
    float Radius = 0;
    bool operator==(const SolidSphere&) const = default;
};
// Upright. The length is that between the centres of its two caps.
struct SolidCapsule {
    float Radius = 0, Length = 0;
    bool operator==(const SolidCapsule&) const = default;
};
struct SolidMesh {
    std::shared_ptr<const Mesh> Triangles;
    Vector3 Scale{1};
    bool operator==(const SolidMesh&) const = default;
};

using Solid = std::variant<SolidBox, SolidSphere, SolidCapsule, SolidMesh>;
