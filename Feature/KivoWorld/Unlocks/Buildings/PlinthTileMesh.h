#pragma once
#include "Display/Mesh.h"

// A slab with rounded corners around the origin, one unit high.
std::shared_ptr<Mesh> BuildTileMesh(float width, float depth, float cornerRadius);
