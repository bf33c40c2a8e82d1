#pragma once
#include "Korvalin/AbstractKorvalinService.h"
#include "PlayerState/IPlayerStateReader.h"
#include "Tasks/Lifetime.h"

#include <chrono>

class Clocks;
class IKivoWorldNetwork;
class IKorvalinIdentityService;
class IOnboardingSession;
class IUserCredentialsStore;
class OnboardingDebugSettings;

// Restores the tutorial's step from the player state, and saves each new one: one request at a time, and only the latest step.
class OnboardingStepActionService final : public AbstractKorvalinService {
public:
    OnboardingStepActionService(KorvalinServiceClient& client, IKivoWorldNetwork& network, IOnboardingSession& session,
                                IPlayerStateReader& playerState, const IUserCredentialsStore& credentials,
                                const IKorvalinIdentityService& identity, const OnboardingDebugSettings& debug,
                                const Clocks& clocks);
    void Initialize() override;

private:
    // Its retries keep the id and the time, so that the backend knows them for the same action.
    struct PendingStepSave {
        std::string Step, ActionId;
        std::chrono::system_clock::time_point ClientCreatedAt;
        int RetryCount = 0;
    };
    struct InFlightSave {
        PendingStepSave Save;
        std::int64_t UserId = 0;
        std::string CourseId;
    };

    void OnPlayerState(const PlayerStateSnapshot& state);
    void SetPendingStep(const std::optional<std::string>& step);
    void TryDispatch();
    void OnRequestCompleted(bool isSuccess);
    void OnSaveFailed(const PendingStepSave& save);
    Task<> RetryAfter(double seconds, CancelToken token);
    bool IsSignedIn(const PlayerStateSnapshot* state) const;

    IKivoWorldNetwork& _network;
    IOnboardingSession& _session;
    IPlayerStateReader& _playerState;
    const IUserCredentialsStore& _credentials;
    const IKorvalinIdentityService& _identity;
    const OnboardingDebugSettings& _debug;
    const Clocks& _clocks;

    std::optional<PendingStepSave> _pending;
    std::optional<InFlightSave> _inFlight;
    std::string _confirmedStep;  // what the backend is known to hold
    Lifetime _retryDelay{*this};
};
