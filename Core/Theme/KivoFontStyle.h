#pragma once
#include "Assets/Asset.h"
#include "Theme/KivoColor.h"

// How a text looks in every theme. Lengths are parts of the font size, so that one style fits texts of all sizes.
struct KivoFontStyle {
    std::string Font;  // a family; empty for the app's own face
    Asset<KivoColor> FaceColor;
    float FaceDilate = 0;
    bool FaceOnTop = false;  // a second copy of the text draws the face over the outlined one
    Asset<KivoColor> OutlineColor;
    float OutlineWidth = 0;
    bool UnderlayUsesOverlayColor = false;  // the underlay takes the outline's color
    Asset<KivoColor> UnderlayColor;
    float UnderlayDilate = 0, UnderlayOffsetX = 0, UnderlayOffsetY = 0;
};
