#pragma once
#include "Display/Texture.h"

// Draws an SVG file, so many pixels for each of its own. Throws an error that names the file.
Picture LoadSvg(const std::filesystem::path& file, float scale);
