/*
 * Picks an element's color for a tier from the light or the dark table.
 */
#include "Activity/UpgradableChestScreenConfig.h"

#include "Activity/ChestTier.h"

#include <algorithm>

Color UpgradableChestScreenConfig::GetElementColor(UpgradableChestScreenElement element, bool isDarkMode, int tier) const {
    const auto& table = isDarkMode ? _darkColors : _lightColors;
    const auto found = std::ranges::find(table, element, &UpgradableChestScreenElementColor::Element);
    // An empty list has to leave here, since the clamp below needs at least one color.
    if (found == table.end() || found->Colors.empty()) return Color::White;
    const int last = int(found->Colors.size()) - 1;
    // With three colors, tier 5 is clamped to 3 and reads index 2.
    return found->Colors[std::size_t(std::clamp(tier, ChestTier::Common, last + 1) - 1)];
}
