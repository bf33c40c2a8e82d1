/*
 * Answers questions about the table of world levels: which level a score reaches, what a level
 * costs and what it unlocks. The table arrives through Apply and can be replaced later, while the
 * icons are indexed once at construction and joined to the unlocks when these are asked for. Until
 * Apply has stored a table with entries, the queries throw, because each goes through MaxLevel and
 * so through Levels.
 */
#include "WorldLevel/WorldLevelDefinitions.h"

#include "Assets/RecordAsset.h"
#include "Common/Errors.h"
#include "Display/Texture.h"
#include "Records/TextCase.h"

#include <algorithm>

std::shared_ptr<WorldUnlockIcons> WorldUnlockIcons::Load(Assets& assets, const std::string& path) {
    return LoadRecord<WorldUnlockIcons>(assets, path);
}

WorldLevelDefinitions::WorldLevelDefinitions(const WorldUnlockIcons& icons) {
    for (const auto& entry : icons.Entries)
        if (!entry.UnlockId.empty() && entry.Icon) _icons[LowerCase(entry.UnlockId)] = entry.Icon.Share();
}

// Climbs until the next threshold is above the score. With thresholds 0, 10 and 30, a score of 12
// gives level 1 and 30 gives level 2.
int WorldLevelDefinitions::GetLevelForScore(float score) const {
    int level = 0;
    while (level < MaxLevel() && _levels[level + 1].RequiredWorldScore <= score) ++level;
    return level;
}

float WorldLevelDefinitions::GetCumulativeThreshold(int level) const {
    // A level past the last counts as the last, so the step beyond the top level costs nothing.
    const int listed = std::min(level, MaxLevel());
    return listed <= 0 ? 0 : _levels[listed].RequiredWorldScore;
}

std::vector<UnlockDefinition> WorldLevelDefinitions::GetUnlocksAtLevel(int level) const {
    if (level > MaxLevel() || level < 0) return {};
    std::vector<UnlockDefinition> unlocks;
    for (const auto& unlock : _levels[level].Unlocks) unlocks.push_back(Define(unlock));
    return unlocks;
}

std::optional<int> WorldLevelDefinitions::TryGetUnlockLevel(const std::string& unlockId) const {
    const auto isIt = [&](const WorldUnlockEntry& unlock) {
        return !unlockId.empty() && EqualAnyCase(unlock.UnlockId, unlockId);
    };
    // From the top down, so an id listed at several levels belongs to the highest of them.
    for (int level = MaxLevel(); level >= 0; --level)
        if (std::ranges::any_of(_levels[level].Unlocks, isIt)) return level;
    return std::nullopt;
}

bool WorldLevelDefinitions::Apply(const std::vector<WorldLevelEntry>& levels) {
    const auto areAlike = [](const WorldLevelEntry& a, const WorldLevelEntry& b) {
        return a.RequiredWorldScore == b.RequiredWorldScore && a.Unlocks == b.Unlocks;
    };
    if (std::ranges::equal(levels, _levels, areAlike)) return false;
    // The first table takes the place of an empty one, so it gives false as well.
    return !std::exchange(_levels, levels).empty();
}

const std::vector<WorldLevelEntry>& WorldLevelDefinitions::Levels() const {
    if (!HasLevels()) throw InvalidOperation("World levels require loaded player state");
    return _levels;
}

UnlockDefinition WorldLevelDefinitions::Define(const WorldUnlockEntry& unlock) const {
    const auto icon = _icons.find(LowerCase(unlock.UnlockId));
    return {.UnlockId = unlock.UnlockId,
            .UnlockLineId = unlock.UnlockLineId.empty() ? std::nullopt : std::optional(unlock.UnlockLineId),
            .UnlockType = static_cast<UnlockType>(unlock.UnlockType),
            .CurrencyAmount = unlock.CurrencyAmount,
            .UnlockIcon = icon == _icons.end() ? nullptr : icon->second};
}
