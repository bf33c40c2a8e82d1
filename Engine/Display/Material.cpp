#include "Display/Material.h"

#include <algorithm>

void Material::Enable(std::string_view keyword, bool on) {
    const auto place = std::ranges::lower_bound(_keywords, keyword);
    const bool isOn = place != _keywords.end() && *place == keyword;
    if (on && !isOn) _keywords.emplace(place, keyword);
    if (!on && isOn) _keywords.erase(place);
}

bool Material::IsEnabled(std::string_view keyword) const { return std::ranges::binary_search(_keywords, keyword); }
