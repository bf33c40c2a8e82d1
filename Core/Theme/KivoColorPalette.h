#pragma once
#include "Assets/Asset.h"
#include "Theme/KivoColor.h"

// Colours that belong together, for those who author them.
struct KivoColorPalette {
    std::vector<Asset<KivoColor>> Colors;
};
