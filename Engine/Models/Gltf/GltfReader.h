#pragma once
#include "Models/Model.h"

// Reads a .glb or .gltf file; its looks get no materials yet. Throws std::runtime_error with what is wrong in it.
Model ReadGltf(const std::string& file);
