/*
 * Reads the quality levels from the settings, if there are any, and makes sure that at least one
 * exists, so that a current level can be given for any number.
 */
#include "Runtime/QualityLevels.h"

#include "Assets/RecordAsset.h"

std::vector<QualityLevel> QualityLevels::Read(Assets& assets) {
    constexpr const char* file = "Settings/Quality.json";
    return assets.Has(file) ? *assets.Load<std::vector<QualityLevel>>(file) : std::vector<QualityLevel>();
}

QualityLevels::QualityLevels(std::vector<QualityLevel> levels) : _levels(std::move(levels)) {
    if (_levels.empty()) _levels.emplace_back();
    for (const auto& level : _levels) _names.push_back(level.Name);
}

const QualityLevel& QualityLevels::CurrentLevel() const {
    // A negative number becomes a huge one in the cast, so -1 falls back to the first level too.
    return std::size_t(_current) < _levels.size() ? _levels[std::size_t(_current)] : _levels.front();
}
