#pragma once
#include "Network/WorldActionQueue.h"
#include "PlayerState/IPlayerStateReader.h"
#include "Tasks/Lifetime.h"

class IKorvalinIdentityService;
class IOnboardingSession;
class OnboardingDebugSettings;

// Restores the tutorial's step from the player state, and has each new one saved. Only the latest matters.
class OnboardingStepActionService final : public Living, public IInitializable {
public:
    OnboardingStepActionService(WorldActionQueue& actions, IOnboardingSession& session, IPlayerStateReader& playerState,
                                const IUserCredentialsStore& credentials, const IKorvalinIdentityService& identity,
                                const OnboardingDebugSettings& debug, const Clocks& clocks);
    void Initialize() override;

private:
    // Its retries keep the id and the time, so that the backend knows them for the same action.
    struct PendingStepSave {
        std::string Step, ActionId, ClientCreatedAt;
        int RetryCount = 0;
        bool IsQueued = false;
    };
    struct SentSave {
        PendingStepSave Save;
        std::int64_t UserId = 0;
        std::string CourseId;
    };

    void OnPlayerState(const PlayerStateSnapshot& state);
    void SetPendingStep(const std::optional<std::string>& step);
    void TryDispatch();
    ActionTurn OnTurn(const std::string& actionId) const;
    void OnAnswered(const SentSave& sent, bool isSuccess);
    void OnSaveFailed(const PendingStepSave& save);
    Task<> RetryAfter(double seconds, CancelToken token);
    bool IsSignedIn(const PlayerStateSnapshot* state) const;

    WorldActionQueue& _actions;
    IOnboardingSession& _session;
    IPlayerStateReader& _playerState;
    const IUserCredentialsStore& _credentials;
    const IKorvalinIdentityService& _identity;
    const OnboardingDebugSettings& _debug;
    const Clocks& _clocks;

    std::optional<PendingStepSave> _pending;
    std::string _confirmedStep;  // what the backend is known to hold
    Lifetime _retryDelay{*this};
};
