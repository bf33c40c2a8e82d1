#pragma once
#include "Assets/Asset.h"
#include "Theme/KivoColor.h"

// Colors that belong together, for those who author them.
struct KivoColorPalette {
    std::vector<Asset<KivoColor>> Colors;
};
