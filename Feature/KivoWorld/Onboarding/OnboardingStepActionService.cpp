#include "Onboarding/OnboardingStepActionService.h"

#include "Foundation/KivoWorldLog.h"
#include "Foundation/Uuid.h"
#include "Identity/IUserCredentialsStore.h"
#include "Loop/Clocks.h"
#include "Network/IKivoWorldNetwork.h"
#include "Network/WorldActionRoute.h"
#include "Onboarding/IOnboardingSession.h"
#include "Onboarding/OnboardingDebugSettings.h"
#include "PlayerState/KorvalinIdentityServiceExtensions.h"

#include <fmt/format.h>

namespace {

constexpr int MaxSaveRetries = 3, InitialRetryDelaySeconds = 2;

}  // namespace

OnboardingStepActionService::OnboardingStepActionService(KorvalinServiceClient& client, IKivoWorldNetwork& network,
                                                         IOnboardingSession& session, IPlayerStateReader& playerState,
                                                         const IUserCredentialsStore& credentials,
                                                         const IKorvalinIdentityService& identity,
                                                         const OnboardingDebugSettings& debug, const Clocks& clocks)
    : AbstractKorvalinService(client),
      _network(network),
      _session(session),
      _playerState(playerState),
      _credentials(credentials),
      _identity(identity),
      _debug(debug),
      _clocks(clocks) {
    _retryDelay.End();
}

void OnboardingStepActionService::Initialize() {
    if (_debug.ForceOnboarding() || !_debug.StartStep().empty()) return;
    _session.Changed.Subscribe(*this, [this] {
        if (_session.IsActive()) SetPendingStep(_session.StepKey());
        TryDispatch();
    });
    _playerState.OnStateChanged().Subscribe(*this, [this](const PlayerStateSnapshot& state) { OnPlayerState(state); });
    _playerState.OnStatusChanged().Subscribe(*this, [this](const auto&) { TryDispatch(); });
}

void OnboardingStepActionService::OnPlayerState(const PlayerStateSnapshot& state) {
    if (!IsSignedIn(&state)) return;
    // The state is published again for each patch, which says nothing new about the step.
    if (_playerState.Status().Phase != PlayerStatePhase::Loaded || _confirmedStep.empty()) {
        _confirmedStep = state.OnboardingStep;
        _session.RestoreServerStep(state.OnboardingStep);
    }
    const bool isAhead = _session.IsActive() && _session.StepKey() != _confirmedStep;
    SetPendingStep(isAhead ? std::optional(_session.StepKey()) : std::nullopt);
    TryDispatch();
}

void OnboardingStepActionService::SetPendingStep(const std::optional<std::string>& step) {
    if (_pending && _pending->Step == step) return;
    _retryDelay.End();
    _pending.reset();
    if (step) _pending = PendingStepSave{*step, NewUuid(), _clocks.Now()};
}

void OnboardingStepActionService::TryDispatch() {
    if (Ended().IsCancelled() || _inFlight || _retryDelay.IsAlive() || !_pending) return;
    const auto* state = _playerState.Current();
    if (!IsSignedIn(state) || _playerState.Status().Phase != PlayerStatePhase::Loaded || state->CourseId().empty()) return;
    if (_pending->Step == _confirmedStep) return _pending.reset();

    _inFlight = InFlightSave{*_pending, state->UserId, state->CourseId()};
    auto payload =
        WorldAction::BeginPayload(KorvalinIdentityServiceExtensions::GetActionTimezone(_identity, state->UserId), *state);
    payload.Set("onboardingStep", _pending->Step);
    const auto route = std::make_shared<WorldActionRoute>(
        WorldAction{state->UserId, _pending->ActionId, "onboarding_step_updated", _pending->ClientCreatedAt, std::move(payload)});
    _network.Execute<ActionResponse>(_client, route, *this)->OnComplete(*this, [this](IServiceRequest<ActionResponse>& request) {
        OnRequestCompleted(request.Result().IsSuccess);
    });
}

void OnboardingStepActionService::OnRequestCompleted(bool isSuccess) {
    const auto sent = *std::exchange(_inFlight, std::nullopt);
    const auto* state = _playerState.Current();
    if (!isSuccess)
        OnSaveFailed(sent.Save);
    else if (IsSignedIn(state) && state->UserId == sent.UserId && state->CourseId() == sent.CourseId)
        _confirmedStep = sent.Save.Step;
    TryDispatch();
}

void OnboardingStepActionService::OnSaveFailed(const PendingStepSave& save) {
    const auto message = "Could not save $onboarding_step '" + save.Step + "'";
    const bool isStillPending = _pending && _pending->ActionId == save.ActionId;
    if (!isStillPending || save.RetryCount >= MaxSaveRetries) {
        if (isStillPending) _pending.reset();
        return KivoWorldLog.Error(message);
    }
    const int retry = ++_pending->RetryCount;
    KivoWorldLog.Warning(fmt::format("{}; retry {} of {}", message, retry, MaxSaveRetries));
    _retryDelay.Restart();
    RetryAfter(InitialRetryDelaySeconds << (retry - 1), _retryDelay).Forget();
}

Task<> OnboardingStepActionService::RetryAfter(double seconds, CancelToken token) {
    co_await Delay(seconds, token);
    _retryDelay.End();
    TryDispatch();
}

bool OnboardingStepActionService::IsSignedIn(const PlayerStateSnapshot* state) const {
    return state && _credentials.HasCredentials() && state->UserId == _credentials.UserId();
}
