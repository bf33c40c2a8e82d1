/*
 * Finds a level's index by its name and sets it in the engine, after noting at construction which
 * level was current, for RestoreDefault. An unknown name leaves the level alone and logs an error.
 */
#include "Common/QualityLevelSwitcher.h"

#include "Logging/Log.h"
#include "Runtime/QualityLevels.h"

#include <algorithm>

QualityLevelSwitcher::QualityLevelSwitcher(QualityLevels& levels) : _levels(levels), _bootLevel(levels.Current()) {}

void QualityLevelSwitcher::Apply(const std::string& levelName) {
    const auto& names = _levels.Names();
    const auto found = std::ranges::find(names, levelName);
    if (found != names.end()) return Set(static_cast<int>(found - names.begin()));
    Log::Default().Error("Quality level '" + levelName + "' not found; keeping '" + NameOf(_levels.Current()) + "'");
}

void QualityLevelSwitcher::Set(int level) {
    if (level == _levels.Current()) return;
    _levels.Set(level);
    Log::Default().Info("Quality level set to " + NameOf(level));
}

std::string QualityLevelSwitcher::NameOf(int level) const {
    const auto& names = _levels.Names();
    // An index outside the list is shown as a number: with three names, 3 gives "3".
    return level >= 0 && level < static_cast<int>(names.size()) ? names[level] : std::to_string(level);
}
