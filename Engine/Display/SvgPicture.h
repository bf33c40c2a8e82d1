#pragma once
#include "Display/Texture.h"

// Rasterises an SVG file at the given scale. Throws an error that names the file.
Picture LoadSvg(const std::filesystem::path& file, float scale);
