/*
 * Merges the scores from the player state, the server and the override into one value, and
 * publishes a snapshot when it changes. A loaded state updates the level table before the score,
 * because the snapshot's levels are worked out from the table as it stands. An override hides the
 * server's scores but doesn't stop them from being stored.
 */
#include "WorldLevel/WorldScoreManager.h"

#include "Foundation/KivoWorldLog.h"
#include "WorldLevel/WorldLevelDefinitions.h"

#include <cmath>

#include <fmt/format.h>

namespace {

bool IsValidScore(float score) { return std::isfinite(score) && score >= 0; }

}  // namespace

void WorldScoreManager::Initialize() {
    // The stream begins with the present status.
    _playerState.OnStatusChanged().Subscribe(*this, [this](const PlayerStateStatus& status) {
        if (status.Phase == PlayerStatePhase::Loaded) ApplyLoadedPlayerState();
    });
}

int WorldScoreManager::GetCurrentLevel() const { return _levels.GetLevelForScore(GetScore()); }

void WorldScoreManager::SetScoreOverride(float score) {
    if (!IsValidScore(score)) return KivoWorldLog.Error(fmt::format("Ignored invalid world score override '{}'", score));
    const float prevScore = GetScore();
    _scoreOverride = score;
    PublishSnapshot(false, prevScore);
}

void WorldScoreManager::ClearScoreOverride() {
    // Published as a starting score, so the return to the server's score announces no unlocks.
    // Without an override nothing happens.
    if (const auto prevScore = std::exchange(_scoreOverride, std::nullopt)) PublishSnapshot(true, *prevScore);
}

void WorldScoreManager::ApplyLoadedPlayerState() {
    const auto* state = _playerState.Current();
    if (!state) return;

    std::vector<WorldLevelEntry> table;
    for (const auto& level : state->WorldLevels) table.push_back(level.value());
    const bool levelsChanged = _levels.Apply(table);

    const auto userId = state->UserId;
    const auto courseId = state->LanguageCourseProgression.value_or(LanguageCourseProgression()).CourseId;
    // The ids are kept only when the score is accepted, so after a rejected one, a new learner or
    // course still counts as new at the next load.
    if (!ApplyScore(state->WorldScore, levelsChanged || userId != _userId || courseId != _courseId)) return;
    _userId = userId;
    _courseId = courseId;
}

bool WorldScoreManager::ApplyScore(float score, bool isNewBaseline) {
    if (!IsValidScore(score)) {
        KivoWorldLog.Error(fmt::format("Server returned invalid world score '{}'", score));
        return false;
    }
    const bool isInitial = isNewBaseline || !_score;
    // A new baseline is published even if the number is the same.
    if (!isInitial && _score == score) return true;

    const float prevScore = GetScore();
    _score = score;
    // Under an override the score is stored silently, and ClearScoreOverride publishes it later.
    if (!_scoreOverride) PublishSnapshot(isInitial, prevScore);
    return true;
}

// With thresholds 0, 10 and 30, a score of 12 gives level 1, progress 2 and requirement 20. At the
// top level the requirement is 0. The previous level is measured with the current table too.
void WorldScoreManager::PublishSnapshot(bool isInitialForCourse, float prevScore) {
    const int level = GetCurrentLevel();
    const float threshold = _levels.GetCumulativeThreshold(level);
    _scoreChanged.Publish({.PrevLevel = _levels.GetLevelForScore(prevScore),
                           .Level = level,
                           .Score = GetScore(),
                           .LevelProgress = GetScore() - threshold,
                           .LevelRequirement = _levels.GetCumulativeThreshold(level + 1) - threshold,
                           .IsInitialForCourse = isInitialForCourse});
}
