#pragma once
#include "Korvalin/AbstractKorvalinService.h"
#include "PlayerState/IPlayerStateReader.h"
#include "PlayerState/XpSignals.h"
#include "Quest/Actions/PendingQuestAction.h"
#include "Quest/QuestSignals.h"

#include <deque>

class Clocks;
class IFriendshipManager;
class IKivoWorldNetwork;
class IKivoWorldTrackingCoordinator;
class IKorvalinIdentityService;
class IPlayerStateService;
class IQuestManager;
class IUserCredentialsStore;
class IWorldScoreManager;

// Sends the quest manager's requests to the backend, one at a time, and applies the responses. When an action isn't confirmed
// the player state is read anew; acquisitions and retries are then sent once more, acceptances and completions never.
class QuestActionService final : public AbstractKorvalinService {
public:
    QuestActionService(KorvalinServiceClient& client, IKivoWorldNetwork& network, const IUserCredentialsStore& credentials,
                       const IKorvalinIdentityService& identity, const Clocks& clocks, IPlayerStateService& playerState,
                       IQuestManager& quests, IFriendshipManager& friendship, IWorldScoreManager& worldScore,
                       IKivoWorldTrackingCoordinator& tracking, IPublisher<XpEarnedSignal>& xpEarned,
                       ISubscriber<QuestAcquisitionRequestedSignal>& acquisitions,
                       ISubscriber<QuestAcceptanceRequestedSignal>& acceptances,
                       ISubscriber<QuestCompletionRequestedSignal>& completions, ISubscriber<QuestRetryRequestedSignal>& retries);

    void Initialize() override;
    void Dispose() override;
    bool IsIdle() const { return _pendingActions.empty() && !_inFlightAction; }

private:
    struct Outcome {
        bool IsSatisfied = false;
        bool NeedsRefresh = false;
    };

    void QueueQuestAction(const QuestDefinition& definition, PendingQuestActionType type, QuestResult result = QuestResult::None);
    void TryDispatchNext();
    bool IsObsolete(const PendingQuestAction& action, const PlayerStateSnapshot& snapshot) const;
    void DropAllWithoutCourse(const PlayerStateSnapshot& snapshot);

    void OnRequestCompleted(const ServiceRequestResult<ActionResponse>& result);
    Outcome Apply(const PendingQuestAction& action, const ServiceRequestResult<ActionResponse>& result);
    void ApplyLearnerState(const QuestDefinition& quest, const ActionResponse& response, std::int64_t xp);
    bool ApplyWorldScore(const QuestDefinition& quest, float score);
    void Finish(const PendingQuestAction& action, Outcome outcome);
    void DropActionsOfQuest(const PendingQuestAction& action);

    bool IsCurrentUser(const PendingQuestAction& action) const;
    void RefreshPlayerState(const PendingQuestAction& action);
    void OnPlayerStateStatusChanged(PlayerStatePhase phase);

    IKivoWorldNetwork& _network;
    const IUserCredentialsStore& _credentials;
    const IKorvalinIdentityService& _identity;
    const Clocks& _clocks;
    IPlayerStateService& _playerState;
    IQuestManager& _quests;
    IFriendshipManager& _friendship;
    IWorldScoreManager& _worldScore;
    IKivoWorldTrackingCoordinator& _tracking;
    IPublisher<XpEarnedSignal>& _xpEarned;
    ISubscriber<QuestAcquisitionRequestedSignal>& _acquisitions;
    ISubscriber<QuestAcceptanceRequestedSignal>& _acceptances;
    ISubscriber<QuestCompletionRequestedSignal>& _completions;
    ISubscriber<QuestRetryRequestedSignal>& _retries;

    std::deque<PendingQuestAction> _pendingActions;
    std::optional<PendingQuestAction> _inFlightAction;
    bool _hasReloadedSinceDispatch = false;                      // a response to an older state would undo what was loaded
    std::optional<PendingQuestAction> _actionRetryAfterRefresh;  // nothing is sent meanwhile
    std::optional<PendingQuestAction> _refreshAfterCurrentLoad;
    bool _isDisposed = false;
};
