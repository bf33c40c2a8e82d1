#pragma once
#include "Maths/Color.h"

// A color asset with a value for each theme. Read it each time: it follows the theme.
struct KivoColor {
    Color LightColor = Color::White;
    Color DarkModeColor = Color::Black;

    ::Color Color() const;
    bool HasDarkMode() const;
    operator ::Color() const { return Color(); }
};
