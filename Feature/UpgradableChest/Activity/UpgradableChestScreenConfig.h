#pragma once
#include "Maths/Color.h"
#include "Records/Members.h"

#include <vector>

enum class UpgradableChestScreenElement { Background, TierText, CallToActionText };

struct UpgradableChestScreenElementColor {
    UpgradableChestScreenElement Element = UpgradableChestScreenElement::Background;
    std::vector<Color> Colors;  // from Common upwards
};

// The colors of the screen around the chest.
class UpgradableChestScreenConfig {
public:
    // White for what has no colors. Tiers beyond the table take its first or last color.
    Color GetElementColor(UpgradableChestScreenElement element, bool isDarkMode, int tier) const;

private:
    std::vector<UpgradableChestScreenElementColor> _lightColors, _darkColors;

public:
    using Serialised = Members<UpgradableChestScreenConfig, &UpgradableChestScreenConfig::_lightColors,
                               &UpgradableChestScreenConfig::_darkColors>;
};
