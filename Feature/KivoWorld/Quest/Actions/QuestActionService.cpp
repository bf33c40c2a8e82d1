/*
 * Carries quest steps from the request signals to the backend and brings the answers back into the
 * game. A request becomes a shared PendingQuestAction in _pending, and goes to the
 * WorldActionQueue at once or when the player state is there. The queue calls OnTurn, which judges
 * the action against the current state again, and OnAnswered, which has Apply work the patch in.
 * Being in _pending keeps an action alive: one that was taken out is dropped at its turn.
 * Initialize must run first, since it makes the subscriptions.
 */
#include "Quest/Actions/QuestActionService.h"

#include "Foundation/Extensions.h"
#include "Foundation/KivoWorldLog.h"
#include "Foundation/Uuid.h"
#include "Friendship/IFriendshipManager.h"
#include "Identity/IUserCredentialsStore.h"
#include "Loop/Clocks.h"
#include "Maths/Numbers.h"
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

QuestActionService::QuestActionService(
    WorldActionQueue& actions, const IUserCredentialsStore& credentials, const IKorvalinIdentityService& identity,
    const Clocks& clocks, IPlayerStateService& playerState, IQuestManager& quests, IFriendshipManager& friendship,
    IWorldScoreManager& worldScore, IKivoWorldTrackingCoordinator& tracking, IPublisher<XpEarnedSignal>& xpEarned,
    IPublisher<LateQuestCompletionSignal>& lateCompletions, ISubscriber<QuestAcquisitionRequestedSignal>& acquisitions,
    ISubscriber<QuestAcceptanceRequestedSignal>& acceptances, ISubscriber<QuestCompletionRequestedSignal>& completions,
    ISubscriber<QuestRetryRequestedSignal>& retries)
    : _actions(actions),
      _credentials(credentials),
      _identity(identity),
      _clocks(clocks),
      _playerState(playerState),
      _quests(quests),
      _friendship(friendship),
      _worldScore(worldScore),
      _tracking(tracking),
      _xpEarned(xpEarned),
      _lateCompletions(lateCompletions),
      _acquisitions(acquisitions),
      _acceptances(acceptances),
      _completions(completions),
      _retries(retries) {}

void QuestActionService::Initialize() {
    using enum PendingQuestActionType;
    _acquisitions.Subscribe(*this, [this](const auto& signal) {
        // Acquisitions are the only requests that need an instance id; the others go out with null
        // instead.
        if (!signal.Definition.QuestInstanceId.empty()) QueueQuestAction(signal.Definition, Acquired);
    });
    _acceptances.Subscribe(*this, [this](const auto& signal) { QueueQuestAction(signal.Definition, Accepted); });
    _completions.Subscribe(*this, [this](const auto& signal) { QueueQuestAction(signal.Definition, Completed, signal.Result); });
    _retries.Subscribe(*this, [this](const auto& signal) { QueueQuestAction(signal.Definition, Retry); });
    _playerState.OnStatusChanged().Subscribe(*this, [this](const auto& status) { OnPlayerStateStatusChanged(status.Phase); });
    _actions.EarlierConfirmed.Subscribe(*this, [this](const WorldAction& action) {
        // The type must match the completion's wire type in the table of PendingQuestAction.cpp,
        // or late confirmations go unannounced.
        if (action.Type == "quest_completed") _lateCompletions.Publish({});
    });
}

void QuestActionService::QueueQuestAction(const QuestDefinition& definition, PendingQuestActionType type, QuestResult result) {
    // The arguments follow the order of the struct's fields: the empty string is CourseId, which
    // marks the action as not yet submitted, and RequestRetryCount keeps its 0.
    const auto action = std::make_shared<PendingQuestAction>(NewUuid(), WorldAction::ToWireTime(_clocks.Now()),
                                                             _credentials.UserId(), definition, "", type, result);
    const auto what = fmt::format("{} for '{}'", action->GetActionName(), definition.QuestKey);
    if (!_credentials.HasCredentials())
        return KivoWorldLog.Warning("Could not dispatch " + what + " because user credentials are not configured");
    if (std::ranges::any_of(_pending, [&](const Action& pending) { return action->IsDuplicateOf(*pending); }))
        return KivoWorldLog.Warning("Ignored duplicate " + what + " while a request is pending");
    // It must be in _pending before Submit, which may take it out again and whose queue callback
    // looks for it there.
    _pending.push_back(action);
    if (_playerState.Current()) return Submit(action);
    KivoWorldLog.Log("Queued " + action->ToString() + " until player state is loaded");
}

// Needs a loaded state: both callers check Current() first.
void QuestActionService::Submit(const Action& action) {
    const auto& state = *_playerState.Current();
    if (Judge(*action, state) != ActionTurn::Send) {
        std::erase(_pending, action);
        return;
    }
    // From here on Judge notices a change of course, and OnPlayerStateStatusChanged no longer
    // submits the action a second time.
    action->CourseId = state.CourseId();
    const auto timezone = KorvalinIdentityServiceExtensions::GetActionTimezone(_identity, action->UserId);
    _actions.Add(action->ToWorldAction(timezone, state),
                 {.OnTurn = [this, action] { return OnTurn(action); },
                  .OnAnswered = [this, action](const auto& result) { return OnAnswered(action, result); }});
}

// Judges anew, because the state may have changed while the action waited in the queue.
ActionTurn QuestActionService::OnTurn(const Action& action) {
    if (std::ranges::find(_pending, action) == _pending.end()) return ActionTurn::Drop;
    if (_playerState.Status().Phase == PlayerStatePhase::Loading) return ActionTurn::Wait;
    const auto turn = Judge(*action, *_playerState.Current());
    if (turn != ActionTurn::Send) std::erase(_pending, action);
    // Reloads before this turn don't matter, as the action was judged against the state they
    // brought; only those from here on make the answer outdated.
    _hasReloadedSinceDispatch = false;
    return turn;
}

// Logs why the action isn't sent.
ActionTurn QuestActionService::Judge(const PendingQuestAction& action, const PlayerStateSnapshot& snapshot) const {
    const auto dropped = "Dropped queued " + action.ToString() + " because ";
    if (!IsCurrentUser(action)) {
        KivoWorldLog.Warning(dropped + "user context changed");
        return ActionTurn::PutOff;
    }
    if (!action.CourseId.empty() && action.CourseId != snapshot.CourseId()) {
        KivoWorldLog.Warning(dropped + "course context changed");
        return ActionTurn::PutOff;
    }
    if (action.IsSatisfiedBySnapshot(snapshot)) {
        KivoWorldLog.Log(dropped + "the action is already reflected in player state");
        return ActionTurn::Drop;
    }
    if (HasCourseContext(snapshot)) return ActionTurn::Send;
    const auto profile = snapshot.Profile.value_or(ProfileState());
    KivoWorldLog.Error(fmt::format(
        "Could not dispatch {} for quest '{}' because player state has incomplete language course context (courseId='{}', "
        "learningLanguage='{}', fromLanguage='{}'). Quest XP requires an active language course",
        action.GetActionName(), action.Definition.QuestKey, snapshot.CourseId(), profile.LearningLanguage, profile.FromLanguage));
    return ActionTurn::Drop;
}

// Returns false to have the action get another turn, true when it is done with. Only the first
// failure of an acquisition or a retry can be repeated: the count goes from 0 to 1, so a second
// failure ends it. The repeat goes back into _pending, or OnTurn would drop it.
bool QuestActionService::OnAnswered(const Action& action, const ServiceRequestResult<ActionResponse>& result) {
    std::erase(_pending, action);  // whoever hears of the outcome may ask for the next step
    const auto outcome = Apply(*action, result);
    const bool refreshes = outcome.NeedsRefresh && IsCurrentUser(*action);
    const bool isAcquisition = action->Type == PendingQuestActionType::Acquired;
    const bool mayRepeat = (isAcquisition || action->Type == PendingQuestActionType::Retry) && action->RequestRetryCount == 0;
    const bool isRepeated = !outcome.IsSatisfied && refreshes && mayRepeat;
    if (isRepeated) {
        ++action->RequestRetryCount;
        _pending.push_back(action);
    } else if (!outcome.IsSatisfied && isAcquisition) {
        // A quest that wasn't acquired takes its queued acceptance or completion with it.
        std::erase_if(_pending, [&](const Action& queued) { return queued->IsSameQuest(*action); });
    }
    if (refreshes) _playerState.RefreshAfterChange();
    return !isRepeated;
}

// A successful request alone doesn't satisfy the action: the patch must also show the quest in a
// fitting state. Rewards are applied even when the quest part is absent, and the outcome then asks
// for a refresh.
QuestActionService::Outcome QuestActionService::Apply(const PendingQuestAction& action,
                                                      const ServiceRequestResult<ActionResponse>& result) {
    constexpr Outcome unconfirmed{.NeedsRefresh = true};
    if (!result.IsSuccess) {
        KivoWorldLog.Error(action.ToString() + " failed");
        return unconfirmed;
    }
    KivoWorldLog.Log(action.ToString() + " succeeded");
    // The phase alone would miss a reload that began and ended while the request was out; the flag
    // remembers it.
    if (_hasReloadedSinceDispatch || _playerState.Status().Phase != PlayerStatePhase::Loaded || !IsCurrentUser(action)) {
        KivoWorldLog.Warning(action.ToString() + " succeeded but its patch was not applied because the player context changed");
        if (action.Type == PendingQuestActionType::Completed) _lateCompletions.Publish({});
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
    // A retry is content with whatever state the patch gives, since IsSatisfiedBy would ask for
    // Completed while the quest is expected back at Accepted.
    if (!state || !(isRetry || action.IsSatisfiedBy(*state))) return unconfirmed;

    // The confirmed state may cover other steps too: a completion that comes back as Completed
    // also clears an acceptance still waiting.
    std::erase_if(_pending, [&](const Action& queued) { return queued->IsSameQuest(action) && queued->IsSatisfiedBy(*state); });
    return {.IsSatisfied = true, .NeedsRefresh = isScoreRejected};
}

// Needs a current state, which Apply has checked. Gems are read before and after the patch, so
// going from 40 to 55 tracks a gain of 15 and a total of 55; a loss isn't tracked.
void QuestActionService::ApplyLearnerState(const QuestDefinition& quest, const ActionResponse& response, std::int64_t xp) {
    const auto learner = [this] { return _playerState.Current()->LearnerState.value_or(LearnerState()); };
    const auto& patch = response.StatePatch.LearnerState;
    const int gemsBefore = learner().Gems;
    _playerState.ApplyLearnerStatePatch(patch);
    if (const int gems = learner().Gems; patch.Gems && gems > gemsBefore)
        _tracking.TrackProgression("gems", quest.NpcKey, quest.QuestKey, ToWhole(double(gems) - gemsBefore), gems);
    if (xp == 0) return;
    _xpEarned.Publish({xp, response.BaseXpAwarded});
    _tracking.TrackProgression("xp", quest.NpcKey, quest.QuestKey, ToWhole(double(xp)), ToWhole(double(learner().TotalXp)));
}

// Returns false when the manager refuses the score, which makes Apply ask for a refresh. The
// former score is read before the new one replaces it.
bool QuestActionService::ApplyWorldScore(const QuestDefinition& quest, float score) {
    const auto previous = _worldScore.TryGetServerScore();
    if (!_worldScore.ApplyServerScore(score)) return false;
    if (!previous) return true;
    // Analytics count hundredths.
    const double before = std::round(*previous * 100), after = std::round(score * 100);
    // From 1.2 to 1.5 gives 120 and 150, so 30 is tracked with the total 150. The bounds keep both
    // casts to int in range.
    if (before >= 0 && after > before && after <= std::numeric_limits<int>::max())
        _tracking.TrackProgression("world_score", quest.NpcKey, quest.QuestKey, int(after - before), int(after));
    return true;
}

// Whether the action's learner is the one who is signed in, and whose state is loaded.
bool QuestActionService::IsCurrentUser(const PendingQuestAction& action) const {
    const auto* snapshot = _playerState.Current();
    return snapshot && _credentials.HasCredentials() && _credentials.UserId() == action.UserId &&
           snapshot->UserId == action.UserId;
}

// Loading marks the answers under way as outdated. Any other phase with a state submits the
// actions that still lack a course id, the mark of those that were queued while no state was
// there.
void QuestActionService::OnPlayerStateStatusChanged(PlayerStatePhase phase) {
    if (phase == PlayerStatePhase::Loading) {
        _hasReloadedSinceDispatch = true;
        return;
    }
    if (!_playerState.Current()) return;
    // Works on a copy, since Submit erases refused actions from _pending.
    for (const auto& action : auto(_pending))
        if (action->CourseId.empty()) Submit(action);
}
