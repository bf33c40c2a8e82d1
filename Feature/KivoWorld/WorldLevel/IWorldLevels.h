#pragma once
#include "Messaging/Event.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

class Texture;
struct WorldScoreChangedSignal;

enum class UnlockType { None, Building, Character, Currency };

struct UnlockDefinition {
    std::string UnlockId;                     // "character_bramwell", "building_cafe"
    std::optional<std::string> UnlockLineId;  // of the line that names it
    ::UnlockType UnlockType = ::UnlockType::None;
    int CurrencyAmount = 0;
    std::shared_ptr<const Texture> UnlockIcon;
};

// How unlock ids begin, and those that the code knows by name.
struct WorldLevelUnlockIds {
    static constexpr std::string_view CharacterPrefix = "character_", BuildingPrefix = "building_";

    static constexpr const char* KivoMart = "building_kivomart";
    static constexpr const char* Restaurant = "building_restaurant";
    static constexpr const char* Tv = "building_tv";
    static constexpr const char* Park = "building_park";
    static constexpr const char* BulletinBoard = "building_bulletin_board";
};

// The score that each world level needs, and what it unlocks. The table comes with the player state; until then, all but
// HasLevels throw InvalidOperation.
class IWorldLevelDefinitions {
public:
    virtual ~IWorldLevelDefinitions() = default;
    virtual bool HasLevels() const = 0;
    virtual int MaxLevel() const = 0;
    virtual int GetLevelForScore(float score) const = 0;
    // Levels above the top have the top's.
    virtual float GetCumulativeThreshold(int level) const = 0;
    // None for a level outside the table.
    virtual std::vector<UnlockDefinition> GetUnlocksAtLevel(int level) const = 0;
    // The highest level that lists the id, in any letter case.
    virtual std::optional<int> TryGetUnlockLevel(const std::string& unlockId) const = 0;
};

// What the learner has reached.
class IWorldLevelUnlocks {
public:
    virtual ~IWorldLevelUnlocks() = default;
    virtual bool IsUnlocked(const std::string& unlockId) const = 0;
    // It was unlocked during this visit, and nobody has shown that yet.
    virtual bool ShouldReveal(const std::string& unlockId) const = 0;
    virtual void MarkPresented(const std::string& unlockId) = 0;
    // A change of the score is told in this order, whoever hears of the score itself first: when a course begins, unlocks that
    // were announced before are withdrawn; a gain announces its unlocks; then those who show what is unlocked hear of the change.
    virtual Event<>& Withdrawn() = 0;
    virtual Event<WorldScoreChangedSignal>& Changed() = 0;
};
