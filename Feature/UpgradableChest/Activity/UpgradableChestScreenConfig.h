#pragma once
#include "Maths/Colour.h"
#include "Records/Members.h"

#include <vector>

enum class UpgradableChestScreenElement { Background, TierText, CallToActionText };

struct UpgradableChestScreenElementColor {
    UpgradableChestScreenElement Element = UpgradableChestScreenElement::Background;
    std::vector<Colour> Colors;  // from Common upwards
};

// The colours of the screen around the chest.
class UpgradableChestScreenConfig {
public:
    // White for what has no colours. Tiers beyond the table take its first or last colour.
    Colour GetElementColor(UpgradableChestScreenElement element, bool isDarkMode, int tier) const;

private:
    std::vector<UpgradableChestScreenElementColor> _lightColors, _darkColors;

public:
    using Serialised = Members<UpgradableChestScreenConfig, &UpgradableChestScreenConfig::_lightColors,
                               &UpgradableChestScreenConfig::_darkColors>;
};
