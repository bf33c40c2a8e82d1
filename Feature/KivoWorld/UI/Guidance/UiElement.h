#pragma once
#include <optional>
#include <string_view>

// The parts of the interface that scripts and the tutorial can show, hide and point at.
enum class UiElement { None, Hud, WorldLevelBar, QuestButton, BackButton, Cafe, QuestPanel, WorldInteraction, PoiMarkers };

// As scripts spell it: "world_level_bar".
std::string_view ToString(UiElement element);
std::optional<UiElement> TryParseUiElement(std::string_view name);

struct UiVisibilityChangedSignal {
    UiElement Element = UiElement::None;
    bool Visible = false;
};
