#include "Theme/KivoColor.h"

#include "Theme/KivoTheme.h"

Color KivoColor::Color() const { return KivoTheme::IsDark() ? DarkModeColor : LightColor; }

bool KivoColor::HasDarkMode() const {
    const ::Color apart = LightColor + DarkModeColor * -1;
    return apart.R * apart.R + apart.G * apart.G + apart.B * apart.B + apart.A * apart.A >= 9.9999994e-11f;
}
