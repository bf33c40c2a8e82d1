#pragma once
#include "Maths/Colour.h"

// A colour asset with a value for each theme. Read it each time: it follows the theme.
struct KivoColor {
    Colour LightColor = Colour::White;
    Colour DarkModeColor = Colour::Black;

    Colour Color() const;
    bool HasDarkMode() const;
    operator Colour() const { return Color(); }
};
