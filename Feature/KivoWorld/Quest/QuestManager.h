/*
 * Holds the quest definitions in play and works out how each one stands from several sources: the
 * backend's last reports, two journal stores, and local sets of quest keys. Dialogue signals come
 * in and requests go out through publishers, while the backend's answer to a request comes back
 * through TryApplyServerPatch. The accepted, completed and retried signals tell others of the
 * outcome, and a snapshot of all entries goes out as QuestListChangedSignal. Because one quest's
 * standing is spread over several fields, a change to one of them has to be weighed against the
 * others.
 */
#pragma once
#include "Dialogue/DialogueSignals.h"
#include "Injection/EntryPoints.h"
#include "Injection/Named.h"
#include "Inventory/InventorySignals.h"
#include "Journal/JournalStore.h"
#include "Messaging/MessageChannel.h"
#include "Quest/IQuestManager.h"
#include "Quest/QuestSignals.h"
#include "Records/OrderedMap.h"

#include <set>

// Only references to these types appear below, so their headers are left to the .cpp files that
// use them.
class IInventoryManager;
class IJournalManager;
class IKivoWorldTrackingCoordinator;
class IPlayerStateReader;

// What the backend last reported of a quest.
struct ServerQuestState {
    // A default entry reads None, None and 0. Indexing _serverStates with an unknown identity
    // would create such an entry, which is not the same as having no report.
    QuestState State = QuestState::None;
    QuestResult Result = QuestResult::None;
    int RetryCount = 0;
};

// A dialogue command changes nothing here: it requests an action, and the state moves when the backend has answered. The
// journal shows each character's current quest and the completed ones before it; every other quest reads None.
// QuestManager.Offers.cpp decides which quest is current.
class QuestManager final : public IQuestManager, public IInitializable, public Living {
public:
    // Confirming locally is for trying the tutorial: the backend is neither asked nor heard.
    QuestManager(IJournalManager& journal, IPlayerStateReader& playerState, const IInventoryManager& inventory,
                 IKivoWorldTrackingCoordinator& tracking, ISubscriber<InventoryListChangedSignal>& inventoryChanged,
                 ISubscriber<AcceptQuestDialogueSignal>& acceptCommands,
                 ISubscriber<CompleteQuestDialogueSignal>& completeCommands, ISubscriber<RetryQuestDialogueSignal>& retryCommands,
                 IPublisher<QuestListChangedSignal>& listChanged,
                 IPublisher<QuestAcquisitionRequestedSignal>& acquisitionRequested,
                 IPublisher<QuestAcceptanceRequestedSignal>& acceptanceRequested,
                 IPublisher<QuestCompletionRequestedSignal>& completionRequested,
                 IPublisher<QuestRetryRequestedSignal>& retryRequested, IPublisher<QuestAcceptedSignal>& accepted,
                 IPublisher<QuestCompletedSignal>& completed, IPublisher<QuestRetriedSignal>& retried,
                 Named<"confirmLocally", bool> confirmLocally);

    void Initialize() override;

    void Initialize(const std::vector<QuestDefinition>& definitions) override;
    void AddDefinitions(const std::vector<QuestDefinition>& definitions) override;
    void RemoveDefinitions(const std::vector<QuestDefinition>& definitions) override;
    void SetAvailabilityHeld(bool isHeld) override;
    void SetQuestHeld(const std::string& questKey, bool isHeld) override;
    bool HasHeldQuest(NpcKey questGiver) const override;
    int GetQuestCount() const override;
    int GetQuestCount(QuestState state) const override;
    int GetQuestCount(QuestState state, NpcKey questGiver) const override;
    // The patch is a pointer, so the signature admits null. An empty result differs from one that
    // holds QuestState::None, so callers must test for a value first.
    std::optional<QuestState> TryApplyServerPatch(const QuestStateSnapshot* patch, const QuestDefinition& expectedDefinition,
                                                  QuestState expectedState, std::int64_t xpAwarded, bool isRetryUpdate) override;

private:
    void AddDefinition(const QuestDefinition& definition);
    void RequestAcquisition(const QuestDefinition& definition);
    // Returns a copy, which stays usable even if _definitions changes while the caller is still
    // working with it.
    std::optional<QuestDefinition> FindDefinition(const std::string& questKey) const;
    int CountQuests(const std::function<bool(const QuestDefinition&)>& counts) const;

    // How a quest stands.
    QuestState GetState(const QuestDefinition& definition) const;
    QuestResult GetResult(const QuestDefinition& definition) const;
    QuestSubstate GetSubstate(const QuestDefinition& definition) const;
    int GetRetryCount(const QuestDefinition& definition) const;
    // A pointer can express that there is no report at all, which a plain QuestState::None could
    // not. Don't keep it across changes to the reports: erasing a map entry ends its life.
    const ServerQuestState* FindServerState(const QuestDefinition& definition) const;
    std::vector<QuestEntry> TakeSnapshot() const;
    void PublishSnapshot();

    // What the backend reports.
    void ReplaceServerState(const QuestStateSnapshot& quests);
    void MergeServerStates(const QuestStateSnapshot& quests);
    // Of the three outcome signals only QuestCompletedSignal has room for the XP and the result;
    // the accepted one carries just the definition.
    void Announce(const QuestDefinition& definition, QuestState state, QuestResult result, std::int64_t xpAwarded);

    // What scripts do.
    std::optional<QuestDefinition> FindOpenQuest(const std::string& command, const std::string& questKey) const;
    void OnAcceptQuest(const std::string& questKey);
    void OnCompleteQuest(const std::string& questKey, const std::string& resultName);
    void OnRetryQuest(const std::string& questKey);
    void ConfirmLocally(const QuestDefinition& definition, QuestState state, QuestResult result);
    void OnStateStoreChanged(const JournalChange& change);
    void OnJournalChanged(const JournalChange& change);
    void OnInventoryListChanged();

    // Which quests are offered.
    void ReconcileDefinitions();
    void ReconcileOffers();
    void ReconcileOffersOf(const std::vector<QuestDefinition>& definitions);
    void ApplyDefinitionState(const QuestDefinition& definition);
    void SuppressDefinition(const QuestDefinition& definition);
    void WriteState(const QuestDefinition& definition, QuestState state, QuestResult result);

    // The services and publishers are held by reference and must outlive the manager. The
    // constructor's four subscribers have no field here, so subscribing is a matter for
    // construction.
    IJournalManager& _journal;
    IPlayerStateReader& _playerState;
    const IInventoryManager& _inventory;
    IKivoWorldTrackingCoordinator& _tracking;
    IPublisher<QuestListChangedSignal>& _listChanged;
    IPublisher<QuestAcquisitionRequestedSignal>& _acquisitionRequested;
    IPublisher<QuestAcceptanceRequestedSignal>& _acceptanceRequested;
    IPublisher<QuestCompletionRequestedSignal>& _completionRequested;
    IPublisher<QuestRetryRequestedSignal>& _retryRequested;
    IPublisher<QuestAcceptedSignal>& _accepted;
    IPublisher<QuestCompletedSignal>& _completed;
    IPublisher<QuestRetriedSignal>& _retried;
    const bool _confirmLocally;

    // Keyed by quest key, as are the sets below, whereas the backend's reports are keyed by
    // QuestIdentity. Going from one to the other takes the definition.
    OrderedMap<std::string, QuestDefinition> _definitions;
    std::set<std::string> _activatedQuestKeys;        // shown in the journal
    std::set<std::string> _suppressedQuestKeys;       // set to None by the manager
    std::set<std::string> _locallyDeferredQuestKeys;  // set to None by a script, which lasts until the backend has a state
    // A set holds a key once, so holds on the same quest are not counted.
    std::set<std::string> _heldQuestKeys;
    bool _isAvailabilityHeld = false;
    std::map<QuestIdentity, ServerQuestState> _serverStates;
    std::map<QuestIdentity, int> _localRetryCounts;  // ahead of the backend's

    // Enum values are kept as floats, which hold such small numbers exactly: Accepted is 2 and
    // Completed is 3. Reordering the enumerators would change what stored numbers mean.
    JournalStore<float> _stateStore{"quest_state", QuestJournalKeys::State};
    JournalStore<float> _resultStore{"quest_result", QuestJournalKeys::Result};
    // No mutex or atomic guards these flags or the containers above, so calls must not overlap on
    // different threads.
    bool _isReconciling = false, _mustReconcile = false;
    bool _isPublishing = false, _mustPublish = false;
};
