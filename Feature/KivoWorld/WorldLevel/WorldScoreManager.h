/*
 * Keeps the server's score apart from the override, so that clearing the override brings the
 * server's score back. The level isn't stored but looked up from the score at each call, so it
 * follows a new table at once.
 */
#pragma once
#include "Injection/EntryPoints.h"
#include "PlayerState/IPlayerStateReader.h"
#include "WorldLevel/IWorldScoreManager.h"
#include "WorldLevel/WorldLevelSignals.h"

class IWorldLevelDefinitionsWriter;

// Keeps the score that the backend last reported, and publishes each change with the level that it amounts to.
class WorldScoreManager final : public Living, public IWorldScoreManager, public IWorldScoreDebug, public IInitializable {
public:
    WorldScoreManager(IPlayerStateReader& playerState, IWorldLevelDefinitionsWriter& levels,
                      IPublisher<WorldScoreChangedSignal>& scoreChanged)
        : _playerState(playerState), _levels(levels), _scoreChanged(scoreChanged) {}

    void Initialize() override;

    // The override wins over the server's score, and 0 is used until there is either.
    float GetScore() const override { return _scoreOverride.value_or(_score.value_or(0)); }
    std::optional<float> TryGetServerScore() const override { return _score; }
    int GetCurrentLevel() const override;
    // Asks for no new baseline, yet the first score of all is still published as a starting one.
    bool ApplyServerScore(float score) override { return ApplyScore(score, false); }

    bool HasScoreOverride() const override { return _scoreOverride.has_value(); }
    void SetScoreOverride(float score) override;
    void ClearScoreOverride() override;

private:
    void ApplyLoadedPlayerState();
    bool ApplyScore(float score, bool isNewBaseline);
    void PublishSnapshot(bool isInitialForCourse, float prevScore);

    IPlayerStateReader& _playerState;
    IWorldLevelDefinitionsWriter& _levels;
    IPublisher<WorldScoreChangedSignal>& _scoreChanged;

    // The learner and course of the last accepted load. A change of either makes the next loaded
    // score a starting one.
    std::int64_t _userId = 0;
    std::string _courseId;
    std::optional<float> _score, _scoreOverride;
};
