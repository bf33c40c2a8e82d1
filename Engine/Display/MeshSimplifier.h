#pragma once
#include "Display/Mesh.h"

// The same surface with fewer triangles, for when it is small on the screen.
struct SimplerMesh {
    float Error = 0;  // how far its surface may lie from the real one
    ::Mesh Mesh;
};

// From fine to coarse. Only those that are worth their memory. They have the parts and the paint of the mesh.
std::vector<SimplerMesh> SimplerFormsOf(const Mesh& mesh);
