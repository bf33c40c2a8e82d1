/*
 * Keeps the states of the day's quests in journal stores and publishes them as a list. Dialogue
 * commands are confirmed at once when confirmLocally is set; otherwise they go out as requests,
 * and TryApplyServerPatch takes in the answers. Definitions, server states, holds and deferrals
 * all feed ReconcileDefinitions, which decides what is offered, writes the stores and ends with a
 * snapshot. While it runs, the store, journal and inventory listeners stay quiet, since that
 * snapshot covers their changes.
 */
#include "Quest/QuestManager.h"

#include "Foundation/Extensions.h"
#include "Foundation/KivoWorldLog.h"
#include "Foundation/LowerLetters.h"
#include "Inventory/IInventoryManager.h"
#include "Journal/IJournalManager.h"
#include "Maths/Numbers.h"
#include "PlayerState/IPlayerStateReader.h"
#include "Records/TextCase.h"
#include "Tasks/Finally.h"
#include "Tracking/IKivoWorldTrackingCoordinator.h"

#include <algorithm>

#include <fmt/format.h>

namespace {

// Scripts may have written any number.
template <class Enum>
Enum ReadAs(const JournalStore<float>& store, const std::string& key) {
    float number = 0;
    // A missing key reads as None, just like a stored None. Where the difference matters, as in
    // AddDefinition, Contains is asked as well.
    return store.TryGetValue(key, number) ? static_cast<Enum>(ToWhole(number)) : Enum::None;
}

NpcKey GiverOf(const QuestDefinition& definition) { return NpcHelper::GetNpcKeyFromString(definition.NpcKey); }

}  // namespace

QuestManager::QuestManager(IJournalManager& journal, IPlayerStateReader& playerState, const IInventoryManager& inventory,
                           IKivoWorldTrackingCoordinator& tracking, ISubscriber<InventoryListChangedSignal>& inventoryChanged,
                           ISubscriber<AcceptQuestDialogueSignal>& acceptCommands,
                           ISubscriber<CompleteQuestDialogueSignal>& completeCommands,
                           ISubscriber<RetryQuestDialogueSignal>& retryCommands, IPublisher<QuestListChangedSignal>& listChanged,
                           IPublisher<QuestAcquisitionRequestedSignal>& acquisitionRequested,
                           IPublisher<QuestAcceptanceRequestedSignal>& acceptanceRequested,
                           IPublisher<QuestCompletionRequestedSignal>& completionRequested,
                           IPublisher<QuestRetryRequestedSignal>& retryRequested, IPublisher<QuestAcceptedSignal>& accepted,
                           IPublisher<QuestCompletedSignal>& completed, IPublisher<QuestRetriedSignal>& retried,
                           Named<"confirmLocally", bool> confirmLocally)
    : _journal(journal),
      _playerState(playerState),
      _inventory(inventory),
      _tracking(tracking),
      _listChanged(listChanged),
      _acquisitionRequested(acquisitionRequested),
      _acceptanceRequested(acceptanceRequested),
      _completionRequested(completionRequested),
      _retryRequested(retryRequested),
      _accepted(accepted),
      _completed(completed),
      _retried(retried),
      _confirmLocally(confirmLocally.Value) {
    journal.RegisterStore(&_stateStore);
    journal.RegisterStore(&_resultStore);
    _stateStore.OnChanged().Subscribe(*this, [this](const JournalChange& change) { OnStateStoreChanged(change); });
    journal.Subscribe(*this, [this](const JournalChange& change) { OnJournalChanged(change); });
    inventoryChanged.Subscribe(*this, [this](const auto&) { OnInventoryListChanged(); });
    acceptCommands.Subscribe(*this, [this](const auto& command) { OnAcceptQuest(command.QuestKey); });
    completeCommands.Subscribe(*this, [this](const auto& command) { OnCompleteQuest(command.QuestKey, command.Result); });
    retryCommands.Subscribe(*this, [this](const auto& command) { OnRetryQuest(command.QuestKey); });
}

void QuestManager::Initialize() {
    _playerState.OnStatusChanged().Subscribe(*this, [this](const PlayerStateStatus& status) {
        const auto* snapshot = _playerState.Current();
        // A loaded status without quests leaves the known server states as they are.
        if (status.Phase == PlayerStatePhase::Loaded && snapshot && snapshot->Quests) ReplaceServerState(*snapshot->Quests);
    });
}

void QuestManager::Initialize(const std::vector<QuestDefinition>& definitions) {
    // Suppressed and held keys, server states and local retry counts survive the change of
    // definitions. AddDefinition relies on the suppressed keys when it looks for deferrals.
    _definitions.clear();
    _activatedQuestKeys.clear();
    _locallyDeferredQuestKeys.clear();
    AddDefinitions(definitions);
}

void QuestManager::AddDefinitions(const std::vector<QuestDefinition>& definitions) {
    for (const auto& definition : definitions) AddDefinition(definition);
    // Reconciling waits until all are added, so that the choice among a giver's quests sees the
    // whole set and not just the first to arrive.
    ReconcileDefinitions();
}

void QuestManager::AddDefinition(const QuestDefinition& definition) {
    const auto& key = definition.QuestKey;
    // The first definition with a key wins, and a duplicate changes nothing.
    if (_definitions.contains(key)) return KivoWorldLog.Error("Encountered duplicate QuestKey (" + key + ")");
    _definitions[key] = definition;
    // A None already in the store counts as a deferral unless this manager wrote it by suppressing
    // the quest. A quest with no stored state is new and isn't deferred.
    if (_stateStore.Contains(definition.JournalKey()) && GetState(definition) == QuestState::None &&
        !_suppressedQuestKeys.contains(key))
        _locallyDeferredQuestKeys.insert(key);
    RequestAcquisition(definition);
}

void QuestManager::RequestAcquisition(const QuestDefinition& definition) {
    // Nothing is requested for a quest without an instance id or for one whose state the server
    // has already reported.
    if (_confirmLocally || definition.QuestInstanceId.empty() || FindServerState(definition)) return;
    _acquisitionRequested.Publish({definition});
}

void QuestManager::RemoveDefinitions(const std::vector<QuestDefinition>& definitions) {
    // The journal values and server states stay behind, so the same instance gets its reported
    // state back when it is added again.
    for (const auto& definition : definitions) {
        _definitions.erase(definition.QuestKey);
        _activatedQuestKeys.erase(definition.QuestKey);
        _locallyDeferredQuestKeys.erase(definition.QuestKey);
    }
    ReconcileDefinitions();
}

// A copy, since whoever hears of the quest may change the definitions.
std::optional<QuestDefinition> QuestManager::FindDefinition(const std::string& questKey) const {
    const auto* definition = _definitions.Find(questKey);
    return definition ? std::optional(*definition) : std::nullopt;
}

void QuestManager::SetAvailabilityHeld(bool isHeld) {
    // The exchange returns the old value, so setting the same value twice causes no second pass.
    if (std::exchange(_isAvailabilityHeld, isHeld) != isHeld) ReconcileDefinitions();
}

void QuestManager::SetQuestHeld(const std::string& questKey, bool isHeld) {
    const bool hasChanged = isHeld ? _heldQuestKeys.insert(questKey).second : _heldQuestKeys.erase(questKey) > 0;
    if (hasChanged) ReconcileDefinitions();
}

bool QuestManager::HasHeldQuest(NpcKey questGiver) const {
    return 0 < CountQuests([&](const QuestDefinition& quest) {
               if (GiverOf(quest) != questGiver || !(_isAvailabilityHeld || _heldQuestKeys.contains(quest.QuestKey)))
                   return false;
               // Under a general hold the store says None for each quest, so the server's report
               // is asked first. Otherwise a completed quest would count as one being held back.
               const auto* reported = FindServerState(quest);
               return (reported ? reported->State : GetState(quest)) != QuestState::Completed;
           });
}

int QuestManager::GetQuestCount() const {
    return CountQuests([this](const QuestDefinition& quest) { return GetState(quest) != QuestState::None; });
}

int QuestManager::GetQuestCount(QuestState state) const {
    return CountQuests([&](const QuestDefinition& quest) { return GetState(quest) == state; });
}

int QuestManager::GetQuestCount(QuestState state, NpcKey questGiver) const {
    return CountQuests([&](const QuestDefinition& quest) { return GiverOf(quest) == questGiver && GetState(quest) == state; });
}

int QuestManager::CountQuests(const std::function<bool(const QuestDefinition&)>& counts) const {
    int count = 0;
    // Chats are dropped before the predicate is asked, so all the counts and checks built on this
    // method cover quests only.
    for (const auto& [key, definition] : _definitions) count += !IsChat(definition.QuestType) && counts(definition);
    return count;
}

QuestState QuestManager::GetState(const QuestDefinition& definition) const {
    return ReadAs<QuestState>(_stateStore, definition.JournalKey());
}

QuestResult QuestManager::GetResult(const QuestDefinition& definition) const {
    if (GetState(definition) != QuestState::Completed) return QuestResult::None;
    return ReadAs<QuestResult>(_resultStore, QuestJournalKeys::Result.For(definition.QuestKey));
}

QuestSubstate QuestManager::GetSubstate(const QuestDefinition& definition) const {
    if (GetState(definition) != QuestState::Accepted) return QuestSubstate::None;
    if (HasInformationSource(definition.QuestType)) {
        bool isObserved = false;
        // A flag that is missing or false means the source hasn't been seen. For quest key
        // read_note, a true $read_note_observed gives Return.
        return _journal.TryGetBool(definition.ObservedJournalKey(), isObserved) && isObserved ? QuestSubstate::Return
                                                                                              : QuestSubstate::Gather;
    }
    if (definition.QuestType != QuestType::Transactional) return QuestSubstate::None;
    const auto isOwned = [this](const std::string& item) { return _inventory.HasOwnedVariant(LowerLetters(item), {}); };
    // Owning any one of the items is enough. With an empty item list the quest stays in Gather.
    return std::ranges::any_of(definition.ItemKeys, isOwned) ? QuestSubstate::Return : QuestSubstate::Gather;
}

int QuestManager::GetRetryCount(const QuestDefinition& definition) const {
    const auto local = _localRetryCounts.find(definition.Identity());
    const auto* reported = FindServerState(definition);
    // The larger count wins, so a server that lags behind can't lower it: 3 local and 2 reported
    // give 3.
    return std::max(local == _localRetryCounts.end() ? 0 : local->second, reported ? reported->RetryCount : 0);
}

const ServerQuestState* QuestManager::FindServerState(const QuestDefinition& definition) const {
    // The identity includes the instance id, so a report on another instance of the same quest
    // isn't used. The pointer leads into _serverStates and mustn't be kept across a merge.
    const auto found = _serverStates.find(definition.Identity());
    return found == _serverStates.end() ? nullptr : &found->second;
}

std::vector<QuestEntry> QuestManager::TakeSnapshot() const {
    std::vector<QuestEntry> quests;
    for (const auto& [key, quest] : _definitions)
        if (const auto state = GetState(quest); state != QuestState::None)
            quests.push_back({key, state, quest.DescriptionLineId(), GiverOf(quest), quest.QuestType, quest.ReadingKey,
                              GetSubstate(quest), GetResult(quest), quest.ItemKeys, GetRetryCount(quest)});
    return quests;
}

// A subscriber may cause a newer list. That one waits its turn, or later subscribers would hear the new list before the old.
void QuestManager::PublishSnapshot() {
    // The flag is raised before the guard, so a nested call leaves its wish to the loop below.
    // Each round takes its snapshot afresh, and one further round serves however many calls came
    // in meanwhile.
    _mustPublish = true;
    if (std::exchange(_isPublishing, true)) return;
    const Finally done([this] { _isPublishing = false; });
    while (std::exchange(_mustPublish, false)) _listChanged.Publish({TakeSnapshot()});
}

void QuestManager::ReplaceServerState(const QuestStateSnapshot& quests) {
    // Without a list of entries the old states are kept; an empty list, by contrast, clears them.
    if (_confirmLocally || !quests.Entries) return;
    _serverStates.clear();
    MergeServerStates(quests);
}

void QuestManager::MergeServerStates(const QuestStateSnapshot& quests) {
    for (const auto& entry : *quests.Entries) {
        ServerQuestState reported;
        // An entry that is null or can't be parsed is skipped, and the rest are still merged.
        if (!entry || !entry->TryParse(reported.State, reported.Result)) continue;
        reported.RetryCount = entry->RetryCount;
        const QuestIdentity identity{entry->QuestKey, entry->QuestInstanceId};
        _serverStates[identity] = reported;
        // Completion ends the local count, and from then on only the reported one applies.
        if (reported.State == QuestState::Completed) _localRetryCounts.erase(identity);
    }
    ReconcileDefinitions();
}

// Returns the state the patch gives for the expected instance, None if the patch has no readable
// entry for it, and nothing at all if the patch itself is unusable.
std::optional<QuestState> QuestManager::TryApplyServerPatch(const QuestStateSnapshot* patch,
                                                            const QuestDefinition& expectedDefinition, QuestState expectedState,
                                                            std::int64_t xpAwarded, bool isRetryUpdate) {
    if (!patch) {
        KivoWorldLog.Error("Ignored null server quest patch");
        return {};
    }
    if (std::string problem; !patch->TryValidate(problem)) {
        KivoWorldLog.Error("Ignored invalid server quest patch: " + problem);
        return {};
    }
    const auto identity = expectedDefinition.Identity();
    auto state = QuestState::None;
    auto result = QuestResult::None;
    if (const auto* entry = patch->Find(identity.first, identity.second)) entry->TryParse(state, result);
    // Merging comes before tracking and announcing, so those who hear of the change find the
    // stores and the list already up to date.
    MergeServerStates(*patch);

    // Merging publishes a list, and a subscriber may have changed the definitions, so the quest is
    // looked up again. If it is gone or is now another instance, nothing is announced.
    const auto definition = FindDefinition(identity.first);
    // A retry update or a state other than the expected one is merged but neither tracked nor
    // announced.
    if (isRetryUpdate || state != expectedState || !definition || definition->Identity() != identity) return state;
    if (state == QuestState::Acquired) _tracking.TrackQuestAcquire(*definition);
    if (state == QuestState::Accepted) _tracking.TrackQuestAccept(*definition);
    if (state == QuestState::Completed) _tracking.TrackQuestComplete(*definition, result);
    Announce(*definition, state, result, xpAwarded);
    return state;
}

void QuestManager::Announce(const QuestDefinition& definition, QuestState state, QuestResult result, std::int64_t xpAwarded) {
    // Other states, such as Acquired, are announced by the quest list alone.
    if (state == QuestState::Accepted) _accepted.Publish({definition});
    if (state == QuestState::Completed) _completed.Publish({definition, result, xpAwarded});
}

std::optional<QuestDefinition> QuestManager::FindOpenQuest(const std::string& command, const std::string& questKey) const {
    auto definition = FindDefinition(questKey);
    if (!definition) {
        KivoWorldLog.Error(fmt::format("{} called for unknown quest key '{}'", command, questKey));
        return {};
    }
    const auto state = GetState(*definition);
    // Both Acquired and Accepted count as open, so complete_quest also works on a quest that was
    // never accepted.
    if (state != QuestState::None && state != QuestState::Completed) return definition;
    KivoWorldLog.Error(fmt::format("{} called for quest '{}' in state {}", command, questKey, EnumName(state)));
    return {};
}

void QuestManager::OnAcceptQuest(const std::string& questKey) {
    const auto definition = FindOpenQuest("accept_quest", questKey);
    // A second accept passes the check for open quests and is dropped here without an error.
    if (!definition || GetState(*definition) != QuestState::Acquired) return;
    if (_confirmLocally) return ConfirmLocally(*definition, QuestState::Accepted, QuestResult::None);
    // Sent ahead of the acceptance, and only if the server hasn't reported this quest yet.
    RequestAcquisition(*definition);
    _acceptanceRequested.Publish({*definition});
}

void QuestManager::OnCompleteQuest(const std::string& questKey, const std::string& resultName) {
    const auto definition = FindOpenQuest("complete_quest", questKey);
    if (!definition) return;
    const auto result = TryParseEnum<QuestResult>(resultName);
    // The result is checked before anything is sent or stored, so a misspelt name leaves the quest
    // as it was.
    if (!result)
        return KivoWorldLog.Error(
            fmt::format("complete_quest called with unknown result '{}' for quest '{}'", resultName, questKey));
    if (_confirmLocally) return ConfirmLocally(*definition, QuestState::Completed, *result);
    RequestAcquisition(*definition);
    _completionRequested.Publish({*definition, *result});
}

void QuestManager::OnRetryQuest(const std::string& questKey) {
    const auto definition = FindDefinition(questKey);
    if (!definition || IsChat(definition->QuestType)) return;
    // Unlike the other two commands, a retry that doesn't fit the quest's state is ignored without
    // a log entry.
    if (const auto state = GetState(*definition); state != QuestState::Acquired && state != QuestState::Accepted) return;
    // Adding 1.0 makes the sum a double, so it can't overflow an int before ToWhole converts it. A
    // count of 2 becomes 3.0 and then 3.
    const int count = ToWhole(GetRetryCount(*definition) + 1.0);
    _localRetryCounts[definition->Identity()] = count;
    // The list goes out first, so listeners to the retry itself already have the new count.
    PublishSnapshot();
    _retried.Publish({*definition, count});
    if (!_confirmLocally) _retryRequested.Publish({*definition});
}

void QuestManager::ConfirmLocally(const QuestDefinition& definition, QuestState state, QuestResult result) {
    // Local confirmation is stored as if the server had reported it, so reconciling treats both
    // alike. The retry count is read before the next line erases the local one: 2 local and 0
    // reported are stored as 2.
    _serverStates.insert_or_assign(definition.Identity(), ServerQuestState{state, result, GetRetryCount(definition)});
    _localRetryCounts.erase(definition.Identity());
    // This may already offer the giver's next quest, so the list shows it before the completion is
    // announced.
    ReconcileDefinitions();
    Announce(definition, state, result, 0);
}

void QuestManager::OnStateStoreChanged(const JournalChange& change) {
    // The manager's own writes arrive here too. They must not alter the deferrals, and the
    // reconcile publishes when it is done.
    if (_isReconciling) return;
    std::optional<std::string> questKey;
    if (QuestJournalKeys::State.TryParse(change.Key, questKey) && _activatedQuestKeys.contains(*questKey)) {
        // A None written from outside to an active quest puts it off, and later passes keep it at
        // None instead of Acquired. Any other state lifts the deferral.
        if (ReadAs<QuestState>(_stateStore, change.Key) == QuestState::None)
            _locallyDeferredQuestKeys.insert(*questKey);
        else
            _locallyDeferredQuestKeys.erase(*questKey);
    }
    PublishSnapshot();
}

void QuestManager::OnJournalChanged(const JournalChange& change) {
    // The suffix weeds out unrelated journal changes before the definitions are searched for the
    // exact key.
    if (_isReconciling || !change.Key.ends_with("_observed")) return;
    const auto isObserved = [&](const QuestDefinition& quest) {
        return HasInformationSource(quest.QuestType) && quest.ObservedJournalKey() == change.Key;
    };
    if (CountQuests(isObserved) > 0) PublishSnapshot();
}

void QuestManager::OnInventoryListChanged() {
    // Of the inventory's effects on the list, only the substate of accepted Transactional quests
    // matters, so without one of those nothing is published.
    const auto needsItem = [this](const QuestDefinition& quest) {
        return quest.QuestType == QuestType::Transactional && GetState(quest) == QuestState::Accepted;
    };
    if (!_isReconciling && CountQuests(needsItem) > 0) PublishSnapshot();
}
