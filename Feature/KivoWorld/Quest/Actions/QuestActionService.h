/*
 * Links the quest requests, the action queue and the player state, and rests on two pieces of
 * state. _pending holds the actions without a final answer, and decides what is a duplicate and
 * what is still wanted. _hasReloadedSinceDispatch tells whether an answer still fits the state.
 * Control enters by the subscriptions of Initialize, by the two callbacks given to the queue and
 * by changes of the player state's phase.
 */
#pragma once
#include "Network/WorldActionQueue.h"
#include "PlayerState/IPlayerStateReader.h"
#include "PlayerState/XpSignals.h"
#include "Quest/Actions/LateQuestCompletionSignal.h"
#include "Quest/Actions/PendingQuestAction.h"
#include "Quest/QuestSignals.h"

class Clocks;
class IFriendshipManager;
class IKivoWorldTrackingCoordinator;
class IKorvalinIdentityService;
class IPlayerStateService;
class IQuestManager;
class IUserCredentialsStore;
class IWorldScoreManager;

// Has the quest manager's requests sent to the backend, and applies the responses. When the backend refuses an action, or its
// answer doesn't show it, the player state is read anew; acquisitions and retries then get a second turn.
class QuestActionService final : public IInitializable, public Living {
public:
    QuestActionService(WorldActionQueue& actions, const IUserCredentialsStore& credentials,
                       const IKorvalinIdentityService& identity, const Clocks& clocks, IPlayerStateService& playerState,
                       IQuestManager& quests, IFriendshipManager& friendship, IWorldScoreManager& worldScore,
                       IKivoWorldTrackingCoordinator& tracking, IPublisher<XpEarnedSignal>& xpEarned,
                       IPublisher<LateQuestCompletionSignal>& lateCompletions,
                       ISubscriber<QuestAcquisitionRequestedSignal>& acquisitions,
                       ISubscriber<QuestAcceptanceRequestedSignal>& acceptances,
                       ISubscriber<QuestCompletionRequestedSignal>& completions, ISubscriber<QuestRetryRequestedSignal>& retries);

    // Makes the subscriptions; nothing is queued before it has run.
    void Initialize() override;

private:
    using Action = std::shared_ptr<PendingQuestAction>;
    // The two flags are independent: a quest may be confirmed while its world score is refused,
    // which is satisfied and still needs a refresh.
    struct Outcome {
        bool IsSatisfied = false;
        bool NeedsRefresh = false;
    };

    void QueueQuestAction(const QuestDefinition& definition, PendingQuestActionType type, QuestResult result = QuestResult::None);
    void Submit(const Action& action);
    // Handed to the queue as a callback; answers Wait while the player state is loading.
    ActionTurn OnTurn(const Action& action);
    // Callers take the action out of _pending for any result but Send.
    ActionTurn Judge(const PendingQuestAction& action, const PlayerStateSnapshot& snapshot) const;

    // Returns whether the action is finished; false asks for another turn.
    bool OnAnswered(const Action& action, const ServiceRequestResult<ActionResponse>& result);
    Outcome Apply(const PendingQuestAction& action, const ServiceRequestResult<ActionResponse>& result);
    void ApplyLearnerState(const QuestDefinition& quest, const ActionResponse& response, std::int64_t xp);
    // Returns whether the score was accepted, even if nothing was tracked.
    bool ApplyWorldScore(const QuestDefinition& quest, float score);

    bool IsCurrentUser(const PendingQuestAction& action) const;
    void OnPlayerStateStatusChanged(PlayerStatePhase phase);

    // The services are held by reference, so they must outlive this one.
    WorldActionQueue& _actions;
    const IUserCredentialsStore& _credentials;
    const IKorvalinIdentityService& _identity;
    const Clocks& _clocks;
    IPlayerStateService& _playerState;
    IQuestManager& _quests;
    IFriendshipManager& _friendship;
    IWorldScoreManager& _worldScore;
    IKivoWorldTrackingCoordinator& _tracking;
    IPublisher<XpEarnedSignal>& _xpEarned;
    IPublisher<LateQuestCompletionSignal>& _lateCompletions;
    ISubscriber<QuestAcquisitionRequestedSignal>& _acquisitions;
    ISubscriber<QuestAcceptanceRequestedSignal>& _acceptances;
    ISubscriber<QuestCompletionRequestedSignal>& _completions;
    ISubscriber<QuestRetryRequestedSignal>& _retries;

    std::vector<Action> _pending;            // unanswered; the queue drops those that are taken out
    bool _hasReloadedSinceDispatch = false;  // a response to an older state would undo what was loaded
};
