/*
 * Carries the tutorial's step between the session and the backend. A player state restores the
 * step, and a session change makes the new one pending; TryDispatch then queues it as a world
 * action once user and course are known. At most one save is pending, and a newer step replaces
 * it. The answer either confirms the step or starts a delayed retry, and every path ends in
 * TryDispatch, which decides whether there is anything to send.
 */
#include "Onboarding/OnboardingStepActionService.h"

#include "Foundation/KivoWorldLog.h"
#include "Foundation/Uuid.h"
#include "Identity/IUserCredentialsStore.h"
#include "Loop/Clocks.h"
#include "Onboarding/IOnboardingSession.h"
#include "Onboarding/OnboardingDebugSettings.h"
#include "PlayerState/KorvalinIdentityServiceExtensions.h"

#include <fmt/format.h>

namespace {

constexpr int MaxSaveRetries = 3, InitialRetryDelaySeconds = 2;

}  // namespace

OnboardingStepActionService::OnboardingStepActionService(WorldActionQueue& actions, IOnboardingSession& session,
                                                         IPlayerStateReader& playerState,
                                                         const IUserCredentialsStore& credentials,
                                                         const IKorvalinIdentityService& identity,
                                                         const OnboardingDebugSettings& debug, const Clocks& clocks)
    : _actions(actions),
      _session(session),
      _playerState(playerState),
      _credentials(credentials),
      _identity(identity),
      _debug(debug),
      _clocks(clocks) {
    // A living delay means that a retry is waiting, so it is ended here to let the first save
    // through.
    _retryDelay.End();
}

void OnboardingStepActionService::Initialize() {
    // With a forced tutorial or a chosen start step nothing is restored or saved, which leaves the
    // player's stored step alone.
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
        // Must be set before the restore, which can raise Changed and so lead to TryDispatch.
        // There the restored step equals the confirmed one and is dropped, where otherwise it
        // would be sent straight back.
        _confirmedStep = state.OnboardingStep;
        _session.RestoreServerStep(state.OnboardingStep);
    }
    // If the session has got further than the backend knows, its step is saved; if both agree, a
    // pending save is no longer needed.
    const bool isAhead = _session.IsActive() && _session.StepKey() != _confirmedStep;
    SetPendingStep(isAhead ? std::optional(_session.StepKey()) : std::nullopt);
    TryDispatch();
}

void OnboardingStepActionService::SetPendingStep(const std::optional<std::string>& step) {
    // The same step keeps its id, time and retry count, so repeated signals do not start the save
    // over.
    if (_pending && _pending->Step == step) return;
    _retryDelay.End();
    _pending.reset();
    if (step) _pending = PendingStepSave{*step, NewUuid(), WorldAction::ToWireTime(_clocks.Now())};
}

void OnboardingStepActionService::TryDispatch() {
    if (_retryDelay.IsAlive() || !_pending || _pending->IsQueued) return;
    const auto* state = _playerState.Current();
    // The save stays pending; later state, status and session changes try again.
    if (!IsSignedIn(state) || state->CourseId().empty()) return;
    if (_pending->Step == _confirmedStep) return _pending.reset();

    // Marked before it is added, so that another call does not queue the same save twice.
    _pending->IsQueued = true;
    // The answer comes later, when the pending save, the user or the course may have changed, so
    // it carries its own copy of all three.
    const SentSave sent{*_pending, state->UserId, state->CourseId()};
    auto payload =
        WorldAction::BeginPayload(KorvalinIdentityServiceExtensions::GetActionTimezone(_identity, state->UserId), *state);
    payload.Set("onboardingStep", sent.Save.Step);
    _actions.Add({state->UserId, sent.Save.ActionId, "onboarding_step_updated", sent.Save.ClientCreatedAt, std::move(payload)},
                 {.OnTurn = [this, id = sent.Save.ActionId] { return OnTurn(id); },
                  .OnAnswered =
                      [this, sent](const auto& result) {
                          OnAnswered(sent, result.IsSuccess);
                          return true;
                      }});
}

ActionTurn OnboardingStepActionService::OnTurn(const std::string& actionId) const {
    // A save that was replaced while it stood in the queue is dropped when its turn comes.
    if (!_pending || _pending->ActionId != actionId) return ActionTurn::Drop;
    return _playerState.Status().Phase == PlayerStatePhase::Loaded ? ActionTurn::Send : ActionTurn::Wait;
}

void OnboardingStepActionService::OnAnswered(const SentSave& sent, bool isSuccess) {
    const auto* state = _playerState.Current();
    if (!isSuccess)
        OnSaveFailed(sent.Save);
    else if (IsSignedIn(state) && state->UserId == sent.UserId && state->CourseId() == sent.CourseId)
        _confirmedStep = sent.Save.Step;
    // Clears the pending save if it was just confirmed. After a failure the running delay stops
    // this call.
    TryDispatch();
}

void OnboardingStepActionService::OnSaveFailed(const PendingStepSave& save) {
    const auto message = "Could not save $onboarding_step '" + save.Step + "'";
    // The failure of a replaced save must not touch the one that took its place.
    const bool isStillPending = _pending && _pending->ActionId == save.ActionId;
    if (!isStillPending || save.RetryCount >= MaxSaveRetries) {
        if (isStillPending) _pending.reset();
        return KivoWorldLog.Error(message);
    }
    _pending->IsQueued = false;
    const int retry = ++_pending->RetryCount;
    KivoWorldLog.Warning(fmt::format("{}; retry {} of {}", message, retry, MaxSaveRetries));
    _retryDelay.Restart();
    // The delay doubles: 2 << 0 is 2 seconds, then 4, then 8. A fourth failure finds the count at
    // 3 and gives up.
    RetryAfter(InitialRetryDelaySeconds << (retry - 1), _retryDelay).Forget();
}

Task<> OnboardingStepActionService::RetryAfter(double seconds, CancelToken token) {
    co_await Delay(seconds, token);
    // The delay has to end first, or TryDispatch would take it for a retry still waiting.
    _retryDelay.End();
    TryDispatch();
}

bool OnboardingStepActionService::IsSignedIn(const PlayerStateSnapshot* state) const {
    // Comparing the ids keeps out a state that belongs to another user than the one signed in.
    return state && _credentials.HasCredentials() && state->UserId == _credentials.UserId();
}
