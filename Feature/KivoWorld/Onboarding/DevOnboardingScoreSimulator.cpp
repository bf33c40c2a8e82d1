/*
 * Works out a world level from the tutorial's steps and quests, and sets the matching score as an
 * override. Changes of the session, completed quests and changes of the player's status lead to
 * Refresh, which computes everything anew, so no progress is added up here. It does nothing until
 * the session is active and the player state is loaded.
 */
#include "Onboarding/DevOnboardingScoreSimulator.h"

#include "Onboarding/Flow/OnboardingFlowDefinition.h"
#include "Onboarding/IOnboardingSession.h"
#include "PlayerState/IPlayerStateReader.h"
#include "WorldLevel/IWorldLevels.h"
#include "WorldLevel/IWorldScoreManager.h"

#include <cmath>

DevOnboardingScoreSimulator::DevOnboardingScoreSimulator(IOnboardingSession& session, const IWorldLevelDefinitions& levels,
                                                         IWorldScoreDebug& score, IPlayerStateReader& playerState,
                                                         ISubscriber<QuestCompletedSignal>& questCompleted)
    : _session(session), _levels(levels), _score(score), _playerState(playerState) {
    session.Changed.Subscribe(*this, [this] { Refresh(); });
    questCompleted.Subscribe(*this, [this](const auto&) { Refresh(); });
}

void DevOnboardingScoreSimulator::Initialize() {
    _playerState.OnStatusChanged().Subscribe(*this, [this](const auto&) { Refresh(); });
    Refresh();
}

void DevOnboardingScoreSimulator::Refresh() {
    if (!_session.IsActive() || _playerState.Status().Phase != PlayerStatePhase::Loaded) return;
    const float score = ScoreAtLevel(TutorialLevel());
    // The first score differs from the empty optional, so even a 0 is sent.
    if (std::exchange(_lastScore, score) != score) _score.SetScoreOverride(score);
}

float DevOnboardingScoreSimulator::TutorialLevel() const {
    float level = 0;
    for (const auto& step : _session.Flow().Steps()) {
        if (step.LevelWhenDone == 0) continue;
        const float share = DoneShare(step);
        // With one of two quests completed in a step that ends at level 1, this gives lerp(0, 1,
        // 0.5) = 0.5.
        level = std::lerp(level, step.LevelWhenDone, share);
        if (share < 1) break;
    }
    return level;
}

float DevOnboardingScoreSimulator::DoneShare(const OnboardingStepDefinition& step) const {
    const auto next = _session.Flow().StepAfter(step.Key);
    // Once the session has reached the following step, this one counts in full, whatever its
    // quests say.
    if (next && _session.Flow().HasReached(_session.StepKey(), *next)) return 1;
    int served = 0, completed = 0;
    for (const auto& quest : step.QuestKeys) {
        if (!_session.IsQuestServed(quest)) continue;
        ++served;
        completed += _session.IsQuestCompleted(quest);
    }
    // A step without served quests counts as done, which also avoids a division by zero.
    return served == 0 ? 1 : float(completed) / float(served);
}

float DevOnboardingScoreSimulator::ScoreAtLevel(float level) const {
    const int whole = static_cast<int>(level);
    return std::lerp(_levels.GetCumulativeThreshold(whole), _levels.GetCumulativeThreshold(whole + 1), level - float(whole));
}
