/*
 * Translates between interface elements and the names that scripts use, with one table for both
 * directions.
 */
#include "UI/Guidance/UiElement.h"

#include <algorithm>
#include <array>
#include <utility>

namespace {

// The order has to match the enum, because a value is the index of its name: QuestButton is 3, and
// so is "quest_button".
constexpr auto UiElementNames = std::to_array<std::string_view>(
    {"none", "hud", "world_level_bar", "quest_button", "back_button", "cafe", "quest_panel", "world_interaction", "poi_markers"});

}  // namespace

std::string_view ToString(UiElement element) { return UiElementNames.at(std::to_underlying(element)); }

std::optional<UiElement> TryParseUiElement(std::string_view name) {
    const auto found = std::ranges::find(UiElementNames, name);
    if (found == UiElementNames.end()) return std::nullopt;
    return static_cast<UiElement>(found - UiElementNames.begin());
}
