#include "Quest/Actions/QuestActionService.h"

#include "Foundation/Extensions.h"
#include "Foundation/KivoWorldLog.h"
#include "Foundation/Uuid.h"
#include "Friendship/IFriendshipManager.h"
#include "Identity/IUserCredentialsStore.h"
#include "Loop/Clocks.h"
#include "Maths/Numbers.h"
#include "Network/IKivoWorldNetwork.h"
#include "PlayerState/KorvalinIdentityServiceExtensions.h"
#include "PlayerState/PlayerStateService.h"
#include "Quest/IQuestManager.h"
#include "Tracking/IKivoWorldTrackingCoordinator.h"
#include "WorldLevel/IWorldScoreManager.h"

#include <fmt/format.h>

namespace {

bool HasCourseContext(const PlayerStateSnapshot& state) {
    return !IsBlank(state.CourseId()) && state.Profile && !IsBlank(state.Profile->LearningLanguage) &&
           !IsBlank(state.Profile->FromLanguage);
}

}  // namespace

QuestActionService::QuestActionService(KorvalinServiceClient& client, IKivoWorldNetwork& network,
                                       const IUserCredentialsStore& credentials, const IKorvalinIdentityService& identity,
                                       const Clocks& clocks, IPlayerStateService& playerState, IQuestManager& quests,
                                       IFriendshipManager& friendship, IWorldScoreManager& worldScore,
                                       IKivoWorldTrackingCoordinator& tracking, IPublisher<XpEarnedSignal>& xpEarned,
                                       ISubscriber<QuestAcquisitionRequestedSignal>& acquisitions,
                                       ISubscriber<QuestAcceptanceRequestedSignal>& acceptances,
                                       ISubscriber<QuestCompletionRequestedSignal>& completions,
                                       ISubscriber<QuestRetryRequestedSignal>& retries)
    : AbstractKorvalinService(client),
      _network(network),
      _credentials(credentials),
      _identity(identity),
      _clocks(clocks),
      _playerState(playerState),
      _quests(quests),
      _friendship(friendship),
      _worldScore(worldScore),
      _tracking(tracking),
      _xpEarned(xpEarned),
      _acquisitions(acquisitions),
      _acceptances(acceptances),
      _completions(completions),
      _retries(retries) {}

void QuestActionService::Initialize() {
    using enum PendingQuestActionType;
    _acquisitions.Subscribe(*this, [this](const auto& signal) {
        if (!signal.Definition.QuestInstanceId.empty()) QueueQuestAction(signal.Definition, Acquired);
    });
    _acceptances.Subscribe(*this, [this](const auto& signal) { QueueQuestAction(signal.Definition, Accepted); });
    _completions.Subscribe(*this, [this](const auto& signal) { QueueQuestAction(signal.Definition, Completed, signal.Result); });
    _retries.Subscribe(*this, [this](const auto& signal) { QueueQuestAction(signal.Definition, Retry); });
    _playerState.OnStatusChanged().Subscribe(*this, [this](const auto& status) { OnPlayerStateStatusChanged(status.Phase); });
}

void QuestActionService::Dispose() {
    _isDisposed = true;
    _pendingActions.clear();
}

void QuestActionService::QueueQuestAction(const QuestDefinition& definition, PendingQuestActionType type, QuestResult result) {
    PendingQuestAction action{NewUuid(), _clocks.Now(), _credentials.UserId(), definition, "", type, result};
    const auto what = fmt::format("{} for '{}'", action.GetActionName(), definition.QuestKey);
    if (!_credentials.HasCredentials())
        return KivoWorldLog.Warning("Could not dispatch " + what + " because user credentials are not configured");
    const auto isDuplicate = [&](const PendingQuestAction& pending) { return action.IsDuplicateOf(pending); };
    if ((_inFlightAction && isDuplicate(*_inFlightAction)) || std::ranges::any_of(_pendingActions, isDuplicate))
        return KivoWorldLog.Warning("Ignored duplicate " + what + " while a request is pending");

    if (IsCurrentUser(action)) action.CourseId = _playerState.Current()->CourseId();
    if (!_playerState.Current()) KivoWorldLog.Log("Queued " + action.ToString() + " until player state is loaded");
    _pendingActions.push_back(std::move(action));
    TryDispatchNext();
}

void QuestActionService::TryDispatchNext() {
    const auto* snapshot = _playerState.Current();
    if (_isDisposed || _inFlightAction || _actionRetryAfterRefresh) return;
    if (!snapshot || _playerState.Status().Phase == PlayerStatePhase::Loading) return;
    while (!_pendingActions.empty() && IsObsolete(_pendingActions.front(), *snapshot)) _pendingActions.pop_front();
    if (_pendingActions.empty()) return;
    if (!HasCourseContext(*snapshot)) return DropAllWithoutCourse(*snapshot);

    // A request that the network gate refuses completes at once, so the action is in flight before that.
    _inFlightAction = std::move(_pendingActions.front());
    _pendingActions.pop_front();
    _inFlightAction->CourseId = snapshot->CourseId();
    _hasReloadedSinceDispatch = false;
    const auto timezone = KorvalinIdentityServiceExtensions::GetActionTimezone(_identity, _inFlightAction->UserId);
    const auto route = std::make_shared<WorldActionRoute>(_inFlightAction->ToWorldAction(timezone, *snapshot));
    _network.Execute<ActionResponse>(_client, route, *this)->OnComplete(*this, [this](IServiceRequest<ActionResponse>& request) {
        OnRequestCompleted(request.Result());
    });
}

// Logs why the action is dropped.
bool QuestActionService::IsObsolete(const PendingQuestAction& action, const PlayerStateSnapshot& snapshot) const {
    const auto dropped = "Dropped queued " + action.ToString() + " because ";
    if (!IsCurrentUser(action))
        KivoWorldLog.Warning(dropped + "user context changed");
    else if (!action.CourseId.empty() && action.CourseId != snapshot.CourseId())
        KivoWorldLog.Warning(dropped + "course context changed");
    else if (action.IsSatisfiedBySnapshot(snapshot))
        KivoWorldLog.Log(dropped + "the action is already reflected in player state");
    else
        return false;
    return true;
}

void QuestActionService::DropAllWithoutCourse(const PlayerStateSnapshot& snapshot) {
    const auto profile = snapshot.Profile.value_or(ProfileState());
    for (const auto& action : std::exchange(_pendingActions, {}))
        KivoWorldLog.Error(fmt::format(
            "Could not dispatch {} for quest '{}' because player state has incomplete language course context (courseId='{}', "
            "learningLanguage='{}', fromLanguage='{}'). Quest XP requires an active language course",
            action.GetActionName(), action.Definition.QuestKey, snapshot.CourseId(), profile.LearningLanguage,
            profile.FromLanguage));
}

void QuestActionService::OnRequestCompleted(const ServiceRequestResult<ActionResponse>& result) {
    if (_isDisposed || !_inFlightAction) return;
    const auto action = *_inFlightAction;
    Outcome outcome;
    try {
        outcome = Apply(action, result);
    } catch (...) {
        Finish(action, outcome);  // a subscriber's failure must not stall the queue
        throw;
    }
    Finish(action, outcome);
}

QuestActionService::Outcome QuestActionService::Apply(const PendingQuestAction& action,
                                                      const ServiceRequestResult<ActionResponse>& result) {
    constexpr Outcome unconfirmed{.NeedsRefresh = true};
    if (!result.IsSuccess) {
        KivoWorldLog.Error(action.ToString() + " failed");
        return unconfirmed;
    }
    KivoWorldLog.Log(action.ToString() + " succeeded");
    if (_hasReloadedSinceDispatch || _playerState.Status().Phase != PlayerStatePhase::Loaded || !IsCurrentUser(action)) {
        KivoWorldLog.Warning(action.ToString() + " succeeded but its patch was not applied because the player context changed");
        return unconfirmed;
    }

    // The quests come last: whoever hears of a completion relies on having heard of its rewards.
    const auto& quest = action.Definition;
    const auto& patch = result.Value().StatePatch;
    const auto xp = std::max<std::int64_t>(result.Value().XpAwarded, 0);
    ApplyLearnerState(quest, result.Value(), xp);
    if (patch.Friendship) _friendship.ApplyServerPatch(*patch.Friendship, quest.QuestKey);
    const bool isScoreRejected = patch.WorldScore && !ApplyWorldScore(quest, *patch.WorldScore);
    if (!patch.Quests) return unconfirmed;
    const bool isRetry = action.Type == PendingQuestActionType::Retry;
    const auto state = _quests.TryApplyServerPatch(&*patch.Quests, quest, action.ExpectedState(), xp, isRetry);
    if (!state || !(isRetry || action.IsSatisfiedBy(*state))) return unconfirmed;

    std::erase_if(_pendingActions,
                  [&](const auto& queued) { return queued.IsSameQuest(action) && queued.IsSatisfiedBy(*state); });
    return {.IsSatisfied = true, .NeedsRefresh = isScoreRejected};
}

void QuestActionService::ApplyLearnerState(const QuestDefinition& quest, const ActionResponse& response, std::int64_t xp) {
    const auto learner = [this] { return _playerState.Current()->LearnerState.value_or(LearnerState()); };
    const auto& patch = response.StatePatch.LearnerState;
    const int gemsBefore = learner().Gems;
    _playerState.ApplyLearnerStatePatch(patch);
    if (patch.Gems && *patch.Gems > gemsBefore)
        _tracking.TrackProgression("gems", quest.NpcKey, quest.QuestKey, ToWhole(double(*patch.Gems) - gemsBefore), *patch.Gems);
    if (xp == 0) return;
    _xpEarned.Publish({xp, response.BaseXpAwarded});
    _tracking.TrackProgression("xp", quest.NpcKey, quest.QuestKey, ToWhole(double(xp)), ToWhole(double(learner().TotalXp)));
}

bool QuestActionService::ApplyWorldScore(const QuestDefinition& quest, float score) {
    const auto previous = _worldScore.TryGetServerScore();
    if (!_worldScore.ApplyServerScore(score)) return false;
    if (!previous) return true;
    // Analytics count hundredths.
    const double before = std::round(*previous * 100), after = std::round(score * 100);
    if (before >= 0 && after > before && after <= std::numeric_limits<int>::max())
        _tracking.TrackProgression("world_score", quest.NpcKey, quest.QuestKey, int(after - before), int(after));
    return true;
}

void QuestActionService::Finish(const PendingQuestAction& action, Outcome outcome) {
    if (_isDisposed) return;
    const bool refreshes = outcome.NeedsRefresh && IsCurrentUser(action);
    const bool isAcquisition = action.Type == PendingQuestActionType::Acquired;
    const bool mayRepeat = (isAcquisition || action.Type == PendingQuestActionType::Retry) && action.RequestRetryCount == 0;
    if (!outcome.IsSatisfied && refreshes && mayRepeat) {
        _pendingActions.push_front(action);
        ++_pendingActions.front().RequestRetryCount;
        _actionRetryAfterRefresh = action;
    } else if (!outcome.IsSatisfied && isAcquisition) {
        DropActionsOfQuest(action);
    }
    _inFlightAction.reset();
    if (refreshes) RefreshPlayerState(action);
    TryDispatchNext();
}

void QuestActionService::DropActionsOfQuest(const PendingQuestAction& action) {
    std::erase_if(_pendingActions, [&](const auto& queued) { return queued.IsSameQuest(action); });
}

// Whether the action's learner is the one who is signed in, and whose state is loaded.
bool QuestActionService::IsCurrentUser(const PendingQuestAction& action) const {
    const auto* snapshot = _playerState.Current();
    return snapshot && _credentials.HasCredentials() && _credentials.UserId() == action.UserId &&
           snapshot->UserId == action.UserId;
}

// A load that is under way may have been answered before the action was.
void QuestActionService::RefreshPlayerState(const PendingQuestAction& action) {
    if (_playerState.Status().Phase == PlayerStatePhase::Loading)
        _refreshAfterCurrentLoad = action;
    else
        _playerState.Refresh();
}

void QuestActionService::OnPlayerStateStatusChanged(PlayerStatePhase phase) {
    if (phase == PlayerStatePhase::Loading) {
        _hasReloadedSinceDispatch = true;
        return;
    }
    if (const auto action = std::exchange(_refreshAfterCurrentLoad, std::nullopt); action && IsCurrentUser(*action)) {
        _playerState.Refresh();
        return;
    }
    if (phase == PlayerStatePhase::Unloaded) return;
    const auto waiting = std::exchange(_actionRetryAfterRefresh, std::nullopt);
    if (waiting && phase == PlayerStatePhase::Error && waiting->Type == PendingQuestActionType::Acquired)
        DropActionsOfQuest(*waiting);
    TryDispatchNext();
}
