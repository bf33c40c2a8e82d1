#pragma once
#include <string>
#include <vector>

enum class UnlockType { None, Building, Character, Currency };

struct UnlockDefinition {
    std::string UnlockId;  // "character_bramwell", "building_cafe"
    ::UnlockType UnlockType = UnlockType::None;
};

// What each world level unlocks.
class IWorldLevelDefinitions {
public:
    virtual ~IWorldLevelDefinitions() = default;
    virtual int MaxLevel() const = 0;
    virtual std::vector<UnlockDefinition> GetUnlocksAtLevel(int level) const = 0;
};

// What the learner has reached.
class IWorldLevelUnlocks {
public:
    virtual ~IWorldLevelUnlocks() = default;
    virtual bool IsUnlocked(const std::string& unlockId) const = 0;
};
