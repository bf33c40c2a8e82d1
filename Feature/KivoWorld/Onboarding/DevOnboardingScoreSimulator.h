/*
 * Declares a listener that keeps the world score in line with the session. Refresh drives the
 * private methods: TutorialLevel weighs the steps by their DoneShare, and ScoreAtLevel turns the
 * result into a score.
 */
#pragma once
#include "Injection/EntryPoints.h"
#include "Messaging/MessageChannel.h"
#include "Quest/QuestSignals.h"

#include <optional>

class IOnboardingSession;
class IPlayerStateReader;
class IWorldLevelDefinitions;
class IWorldScoreDebug;
struct OnboardingStepDefinition;

// A forced tutorial earns nothing from the backend. This sets the score at which its progress would stand.
class DevOnboardingScoreSimulator final : public IInitializable, public Living {
public:
    DevOnboardingScoreSimulator(IOnboardingSession& session, const IWorldLevelDefinitions& levels, IWorldScoreDebug& score,
                                IPlayerStateReader& playerState, ISubscriber<QuestCompletedSignal>& questCompleted);
    void Initialize() override;

private:
    void Refresh();
    float TutorialLevel() const;
    float DoneShare(const OnboardingStepDefinition& step) const;
    float ScoreAtLevel(float level) const;

    const IOnboardingSession& _session;
    const IWorldLevelDefinitions& _levels;
    IWorldScoreDebug& _score;
    IPlayerStateReader& _playerState;
    // Empty until a score has been sent; Refresh compares with it to leave out repeats.
    std::optional<float> _lastScore;
};
