#pragma once
#include "Maths/Vector.h"

#include <optional>
#include <vector>

class Mesh;

// A simple solid, as mesh files name it; they are lists of these:
//
//     [{"box": [2, 1, 2], "round": 0.1, "at": [0, 0.5, 0], "color": "#f2c879"},
//      {"lathe": [[0.4, 0], [0.4, 1], [0, 1.6]], "color": "#7a9e5b"}]
//
// A shape has one of the first four fields. All but the extrusion stand around the y axis.
struct MeshShape {
    std::optional<Vector3> Box{};    // its size, around its middle
    std::optional<Vector3> Ball{};   // the same for an ellipsoid
    std::vector<Vector2> Lathe{};    // radius and height of the outline from the bottom up, turned about the y axis
    std::vector<Vector2> Outline{};  // a flat shape in clockwise order, made solid along z
    float Depth = 1;                 // of the outline
    float Round = 0;                 // radius of a box's edges
    int Sides = 24;                  // around the axis
    float SmoothBelow = 50;          // edges with a larger angle stay sharp, in degrees

    Vector3 At{0};
    Vector3 Turn{0};  // degrees about x, y and z
    Vector3 Scale{1};
    std::vector<Vector3> Copies{};  // further places
    ::Color Color{1, 1, 1, 1};
    int Slot = 0;  // which material

    void AddTo(Mesh& mesh) const;
};
