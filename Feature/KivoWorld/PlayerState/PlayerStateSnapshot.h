/*
 * Describes the player state so that a missing value can be told from a zero. Sections are
 * optionals and the required numbers start at marker values, so a fresh snapshot doesn't validate
 * until it is filled. Code that dereferences the sections relies on TryValidate having passed. The
 * equality operators of the profile, learner and course parts let a commit find out which of them
 * changed.
 */
#pragma once
#include "PlayerState/QuestStateSnapshot.h"

#include <cstdint>
#include <limits>

struct ProfileState {
    std::string Username;
    std::string Name;
    std::string Picture;
    std::string FromLanguage;
    std::string LearningLanguage;
    bool HasPlus = false;

    bool operator==(const ProfileState&) const = default;
};

struct LearnerHealthState {
    bool EligibleForFreeRefill = false;
    bool HealthEnabled = false;
    int Hearts = 0;
    int MaxHearts = 0;
    std::int64_t SecondsPerHeartSegment = 0;
    std::int64_t SecondsUntilNextHeartSegment = 0;
    bool UseHealth = false;
    bool UnlimitedHeartsAvailable = false;

    bool operator==(const LearnerHealthState&) const = default;
};

// Declared ahead because the patch and the learner refer to each other: the patch needs just the
// name, while ApplyPatchIfChanged needs the complete patch.
struct LearnerState;

// New values of the learner; an absent one is unchanged.
struct LearnerStatePatch {
    std::optional<int> Gems;
    std::optional<int> Streak;
    std::optional<std::int64_t> TotalXp;

    bool ApplyTo(LearnerState& state) const;  // whether anything changed
};

struct LearnerState {
    // The lowest value marks a number that was never filled in, which leaves 0 as a valid count.
    // The Has methods test for it.
    static constexpr auto MissingNumber = std::numeric_limits<int>::min();
    static constexpr auto MissingXp = std::numeric_limits<std::int64_t>::min();

    int Gems = MissingNumber;
    std::optional<LearnerHealthState> Health;
    int Streak = MissingNumber;
    std::int64_t TotalXp = MissingXp;

    bool HasGems() const { return Gems != MissingNumber; }
    bool HasStreak() const { return Streak != MissingNumber; }
    bool HasTotalXp() const { return TotalXp != MissingXp; }
    bool ApplyPatchIfChanged(const LearnerStatePatch& patch) { return patch.ApplyTo(*this); }
    bool operator==(const LearnerState&) const = default;
};

struct LanguageCourseProgression {
    std::string CourseId;
    int ActiveUnitIndex = 0;
    std::string CefrLevel;

    bool operator==(const LanguageCourseProgression&) const = default;
};

struct FriendshipScore {
    std::string NpcKey;
    int Score = 0;
};

struct FriendshipState {
    // Starts as a present, empty list, which is valid; an empty outer optional is reported as
    // omitted scores. Entries are optional too, so that a null one can be reported with its index.
    std::optional<std::vector<std::optional<FriendshipScore>>> Scores{std::in_place};

    bool TryValidate(std::string& errorMessage) const;
};

struct GemBoxEntry {
    std::string GemBoxId;
    int GemCount = 0;
    std::string State;
};

struct GemState {
    std::optional<std::vector<GemBoxEntry>> GemBoxes;
};

struct WorldUnlockEntry {
    std::string UnlockId;  // "character_bramwell", "building_cafe"
    std::string UnlockLineId;
    int UnlockType = 0;
    int CurrencyAmount = 0;

    bool operator==(const WorldUnlockEntry&) const = default;
};

// In a valid list Level equals the entry's index and the scores rise strictly from 0, such as 0,
// 50, 120.
struct WorldLevelEntry {
    int Level = 0;
    float RequiredWorldScore = 0;
    std::vector<WorldUnlockEntry> Unlocks;
};

// The learner's world as the backend knows it.
struct PlayerStateSnapshot {
    // Not min(), which for a float is the smallest positive normal number and not the most
    // negative one.
    static constexpr float MissingWorldScore = std::numeric_limits<float>::lowest();

    std::int64_t UserId = 0;
    std::optional<ProfileState> Profile;
    // The leading :: reaches the type, as the member of the same name hides it inside this struct.
    std::optional<::LearnerState> LearnerState;
    std::optional<::LanguageCourseProgression> LanguageCourseProgression;
    std::optional<FriendshipState> Friendship;
    std::optional<QuestStateSnapshot> Quests;
    std::optional<::GemState> GemState;
    std::string OnboardingStep;
    float WorldScore = MissingWorldScore;
    std::vector<std::optional<WorldLevelEntry>> WorldLevels;

    // Empty both without a progression and with one that names no course.
    std::string CourseId() const { return LanguageCourseProgression ? LanguageCourseProgression->CourseId : ""; }
    // Whether the state is usable; else says what is wrong with it.
    bool TryValidate(std::int64_t expectedUserId, std::string& errorMessage) const;
    // Whether the learner may enter the world.
    bool TryValidateKivoWorldEligibility(std::string& errorMessage) const;
};
