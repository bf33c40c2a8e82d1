#pragma once
#include "Assets/Asset.h"
#include "PlayerState/PlayerStateSnapshot.h"
#include "WorldLevel/IWorldLevels.h"

#include <map>

// The pictures that stand for unlocks in the interface. An unlock without one isn't shown there.
struct WorldUnlockIcons {
    struct Entry {
        std::string UnlockId;
        Asset<Texture> Icon;
    };

    static std::shared_ptr<WorldUnlockIcons> Load(Assets& assets, const std::string& path);

    std::vector<Entry> Entries;
};

class IWorldLevelDefinitionsWriter : public IWorldLevelDefinitions {
public:
    // True when this replaces an earlier table that was different. An entry's position is its level.
    virtual bool Apply(const std::vector<WorldLevelEntry>& levels) = 0;
};

class WorldLevelDefinitions final : public IWorldLevelDefinitionsWriter {
public:
    explicit WorldLevelDefinitions(const WorldUnlockIcons& icons);

    bool HasLevels() const override { return !_levels.empty(); }
    int MaxLevel() const override { return int(Levels().size()) - 1; }
    int GetLevelForScore(float score) const override;
    float GetCumulativeThreshold(int level) const override;
    std::vector<UnlockDefinition> GetUnlocksAtLevel(int level) const override;
    std::optional<int> TryGetUnlockLevel(const std::string& unlockId) const override;
    bool Apply(const std::vector<WorldLevelEntry>& levels) override;

private:
    const std::vector<WorldLevelEntry>& Levels() const;
    UnlockDefinition Define(const WorldUnlockEntry& unlock) const;

    std::map<std::string, std::shared_ptr<const Texture>> _icons;  // by unlock id in lower case
    std::vector<WorldLevelEntry> _levels;
};
