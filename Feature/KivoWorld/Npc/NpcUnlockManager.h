/*
 * Declares the implementation of INpcUnlocks. It has no state of its own and reads the registry,
 * the unlocks and the levels through references, which must outlive it.
 */
#pragma once
#include "Npc/INpcUnlocks.h"

class IWorldLevelDefinitions;
class IWorldLevelUnlocks;
struct NpcRegistry;

// Joins the registry of characters to the level table, which calls them "character_mirra".
class NpcUnlockManager final : public INpcUnlocks {
public:
    NpcUnlockManager(const NpcRegistry& registry, const IWorldLevelUnlocks& unlocks, const IWorldLevelDefinitions& levels)
        : _registry(registry), _unlocks(unlocks), _levels(levels) {}

    bool IsUnlocked(NpcKey npcKey) const override;
    std::vector<std::string> GetUnlockedNpcKeys() override;
    std::optional<NpcKey> TryGetNpcKeyForUnlockId(std::string_view unlockId) const override;

private:
    // Each check covers one direction: characters without an unlock, and unlocks without a
    // character who can be placed.
    void LogCharactersWithoutUnlock() const;
    void LogUnlocksWithoutCharacter() const;

    const NpcRegistry& _registry;
    const IWorldLevelUnlocks& _unlocks;
    const IWorldLevelDefinitions& _levels;
};
