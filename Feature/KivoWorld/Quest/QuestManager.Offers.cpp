// Each character offers one quest at a time: its quests in the order of their keys, then its chats.
#include "Quest/QuestManager.h"

#include "Records/TextCase.h"
#include "Tasks/Finally.h"

#include <algorithm>

namespace {

bool IsOfferedBefore(const QuestDefinition& a, const QuestDefinition& b) {
    // Chats come last whatever their keys: a quest with key z goes before a chat with key a.
    if (IsChat(a.QuestType) != IsChat(b.QuestType)) return IsChat(b.QuestType);
    return a.QuestKey < b.QuestKey;
}

}  // namespace

void QuestManager::ReconcileDefinitions() {
    _mustReconcile = true;
    // When a listener of the journal changes something, that gets a pass of its own after this one.
    if (std::exchange(_isReconciling, true)) return;
    {
        // The flag is cleared even when a pass throws. It is also down before the snapshot goes
        // out, so a subscriber to the list can start a new reconcile.
        const Finally done([this] { _isReconciling = false; });
        while (std::exchange(_mustReconcile, false)) ReconcileOffers();
    }
    PublishSnapshot();
}

void QuestManager::ReconcileOffers() {
    // With nothing activated, the loop below suppresses every definition. Once the hold is lifted,
    // the offers are chosen afresh.
    if (_isAvailabilityHeld) _activatedQuestKeys.clear();
    OrderedMap<std::string, std::vector<QuestDefinition>> byGiver;
    // The loop walks a copy, since writing a state can set off listeners that add or remove
    // definitions.
    for (const auto& [key, definition] : auto(_definitions)) {
        // Grouping by the lower-case name treats differently cased spellings of a giver as one
        // character.
        byGiver[LowerCase(definition.NpcKey)].push_back(definition);
        if (_activatedQuestKeys.contains(key))
            ApplyDefinitionState(definition);
        else
            SuppressDefinition(definition);
    }
    if (_isAvailabilityHeld) return;
    for (auto [giver, definitions] : byGiver) {
        std::ranges::sort(definitions, IsOfferedBefore);
        ReconcileOffersOf(definitions);
    }
}

// The definitions are one character's, in the order in which they are offered.
void QuestManager::ReconcileOffersOf(const std::vector<QuestDefinition>& definitions) {
    const auto isAvailable = [this](const QuestDefinition& definition) {
        return !_activatedQuestKeys.contains(definition.QuestKey) && !_heldQuestKeys.contains(definition.QuestKey);
    };

    const QuestDefinition* current = nullptr;
    for (const auto& definition : definitions) {
        // Completed quests stay activated but don't take up the character's one place. Of the
        // others, the first in offer order keeps it and the rest are suppressed.
        if (!_activatedQuestKeys.contains(definition.QuestKey) || GetState(definition) == QuestState::Completed) continue;
        if (current)
            SuppressDefinition(definition);
        else
            current = &definition;
    }

    if (current) {
        // A chat that hasn't been accepted makes room for a waiting quest; an accepted chat or any
        // quest keeps its place. With chat c in Acquired and quest q available, c is suppressed
        // here and q is offered below.
        const bool mayGiveWay = IsChat(current->QuestType) && GetState(*current) != QuestState::Accepted;
        const auto isWaitingQuest = [&](const QuestDefinition& other) { return !IsChat(other.QuestType) && isAvailable(other); };
        if (!mayGiveWay || std::ranges::none_of(definitions, isWaitingQuest)) return;
        SuppressDefinition(*current);
    }

    for (const auto& definition : definitions) {
        if (!isAvailable(definition)) continue;
        ApplyDefinitionState(definition);
        // Applying a definition can bring back a reported Completed, and then the next one gets
        // its turn. If q1 is reported completed and q2 is new, both are applied and the loop ends
        // at q2, leaving q3 suppressed.
        if (GetState(definition) != QuestState::Completed) return;
    }
}

void QuestManager::ApplyDefinitionState(const QuestDefinition& definition) {
    _activatedQuestKeys.insert(definition.QuestKey);
    _suppressedQuestKeys.erase(definition.QuestKey);
    // A reported state outranks a local deferral.
    if (const auto* reported = FindServerState(definition)) return WriteState(definition, reported->State, reported->Result);
    // A deferred quest has state None yet stays activated, so it still holds its giver's place and
    // no other quest is offered instead.
    const bool isDeferred = _locallyDeferredQuestKeys.contains(definition.QuestKey);
    WriteState(definition, isDeferred ? QuestState::None : QuestState::Acquired, QuestResult::None);
}

void QuestManager::SuppressDefinition(const QuestDefinition& definition) {
    _activatedQuestKeys.erase(definition.QuestKey);
    // Remembering the key lets AddDefinition tell this None from one that stands for a deferral.
    _suppressedQuestKeys.insert(definition.QuestKey);
    WriteState(definition, QuestState::None, QuestResult::None);
}

void QuestManager::WriteState(const QuestDefinition& definition, QuestState state, QuestResult result) {
    _stateStore.SetValue(definition.JournalKey(), static_cast<float>(state));
    const auto resultKey = QuestJournalKeys::Result.For(definition.QuestKey);
    // A result is stored only for a completed quest, so a quest that goes back to another state
    // loses its old one.
    if (state == QuestState::Completed)
        _resultStore.SetValue(resultKey, static_cast<float>(result));
    else
        _resultStore.Remove(resultKey);
}
