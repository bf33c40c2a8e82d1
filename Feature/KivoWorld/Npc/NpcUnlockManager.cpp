/*
 * Tells which characters are unlocked by turning their keys into the ids of the level table and
 * asking for those. GetUnlockedNpcKeys also compares the registry with the table in both
 * directions. It logs the mismatches on each call, but they don't change its result.
 */
#include "Npc/NpcUnlockManager.h"

#include "Foundation/KivoWorldLog.h"
#include "Npc/NpcRegistry.h"
#include "Records/EnumNames.h"
#include "WorldLevel/IWorldLevels.h"

#include <fmt/format.h>

namespace {

std::string UnlockIdOf(NpcKey npcKey) {
    return std::string(WorldLevelUnlockIds::CharacterPrefix) + NpcHelper::GetStringFromNpcKey(npcKey);
}

}  // namespace

bool NpcUnlockManager::IsUnlocked(NpcKey npcKey) const { return _unlocks.IsUnlocked(UnlockIdOf(npcKey)); }

std::vector<std::string> NpcUnlockManager::GetUnlockedNpcKeys() {
    LogCharactersWithoutUnlock();
    LogUnlocksWithoutCharacter();
    std::vector<std::string> keys;
    for (const auto& entry : _registry.NpcEntries)
        if (IsUnlocked(entry.NpcKey)) keys.push_back(NpcHelper::GetStringFromNpcKey(entry.NpcKey));
    return keys;
}

// The reverse of UnlockIdOf: "character_mirra" loses its prefix and "mirra" is parsed. Another
// prefix, an unknown name or a character without a row gives nothing.
std::optional<NpcKey> NpcUnlockManager::TryGetNpcKeyForUnlockId(std::string_view unlockId) const {
    constexpr auto prefix = WorldLevelUnlockIds::CharacterPrefix;
    if (!unlockId.starts_with(prefix)) return std::nullopt;
    const NpcKey npcKey = NpcHelper::GetNpcKeyFromString(unlockId.substr(prefix.size()));
    if (npcKey == NpcKey::None || !_registry.TryGetNpcEntry(npcKey)) return std::nullopt;
    return npcKey;
}

void NpcUnlockManager::LogCharactersWithoutUnlock() const {
    for (const auto& entry : _registry.NpcEntries) {
        const auto id = UnlockIdOf(entry.NpcKey);
        // A character who can't be placed needs no unlock, so its absence from the levels isn't
        // reported.
        if (!entry.CanBePlaced() || _levels.TryGetUnlockLevel(id)) continue;
        KivoWorldLog.Error(
            fmt::format("NPC {} can be placed in the world but has no unlock in world levels ('{}'); it will never spawn",
                        EnumName(entry.NpcKey), id));
    }
}

void NpcUnlockManager::LogUnlocksWithoutCharacter() const {
    // Both ends are included: with a MaxLevel of 3, the levels 0, 1, 2 and 3 are checked.
    for (int level = 0; level <= _levels.MaxLevel(); ++level)
        for (const auto& unlock : _levels.GetUnlocksAtLevel(level)) {
            if (unlock.UnlockType != UnlockType::Character) continue;
            const auto npcKey = TryGetNpcKeyForUnlockId(unlock.UnlockId);
            // GetNpcEntry can't throw here, because TryGetNpcKeyForUnlockId gives only keys that
            // have a row.
            if (npcKey && _registry.GetNpcEntry(*npcKey).CanBePlaced()) continue;
            KivoWorldLog.Error(fmt::format(
                "World-level unlock '{}' at level {} does not match a registered NPC that can be placed in the world; "
                "it will be reported as unlocked but never spawn",
                unlock.UnlockId, level));
        }
}
