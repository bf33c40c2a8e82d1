/*
 * Turns signals about quests and conversations into toasts. News goes through Announce and
 * reminders through TryRemind, and both end in Queue, which adds the giver's icon. Their toasts
 * carry a check that calls IsStale with the quest list and completion requests as they are at that
 * time, so a toast can be dropped when events have overtaken it. Reminders that arise around a
 * conversation are gathered as keys and handled when it ends.
 */
#include "UI/Quests/QuestToastController.h"

#include "Foundation/Extensions.h"
#include "Foundation/KivoWorldLog.h"
#include "Records/EnumNames.h"
#include "UI/Quests/QuestToastPolicy.h"

#include <fmt/format.h>

void QuestToastController::Construct(
    IDialogueLineLookup& lines, INpcDisplayNames& displayNames, const NpcRegistry& npcRegistry,
    ISubscriber<QuestListChangedSignal>& questList, ISubscriber<QuestCompletionRequestedSignal>& completionRequested,
    ISubscriber<PostDialogueQuestAcceptedSignal>& accepted, ISubscriber<PostDialogueQuestCompletedSignal>& completed,
    ISubscriber<QuestRetriedSignal>& retried, ISubscriber<QuestToastPreviewRequestedSignal>& previews,
    ISubscriber<QuestReminderToastRequestedSignal>& reminders, ISubscriber<DialogueStartedSignal>& dialogueStarted,
    ISubscriber<DialogueCompletedSignal>& dialogueCompleted, ISubscriber<DialogueCanceledSignal>& dialogueCanceled) {
    _lines = &lines;
    _displayNames = &displayNames;
    _npcRegistry = &npcRegistry;

    // Lookups work on this copy. Until the first list arrives it is empty and no quest is found.
    questList.Subscribe(*this, [this](const auto& list) { _quests = list.Quests; });
    completionRequested.Subscribe(
        *this, [this](const auto& request) { _completionRequestedQuestKeys.insert(request.Definition.QuestKey); });
    accepted.Subscribe(*this, [this](const auto& quest) { HandleAccepted(quest.Definition); });
    completed.Subscribe(
        *this, [this](const auto& done) { Announce(done.Definition, QuestToastPolicy::GetCompletionToastState(done.Result)); });
    retried.Subscribe(*this, [this](const auto& quest) { _retryToastQuestKeys.insert(quest.Definition.QuestKey); });
    // A preview belongs to no quest, so its toast has neither a key nor a check for staleness.
    previews.Subscribe(*this, [this](const auto& preview) {
        const auto text = fmt::format("{}'s Task {}", _displayNames->GetDisplayName(preview.NpcKey), EnumName(preview.State));
        Queue({.Text = text, .State = preview.State, .NpcKey = preview.NpcKey});
    });
    reminders.Subscribe(*this, [this](const auto& request) { Remind(request.QuestKey, false); });
    // Gathered at the start, because the conversation itself may move the quests on. Remind tests
    // each key again at the end.
    dialogueStarted.Subscribe(
        *this, [this](const auto& talk) { _waitingQuestKeys = QuestToastPolicy::CollectWaitingQuestKeys(_quests, talk.NpcKey); });
    dialogueCompleted.Subscribe(*this, [this](const auto&) { HandleDialogueEnded(); });
    dialogueCanceled.Subscribe(*this, [this](const auto&) { HandleDialogueEnded(); });
}

void QuestToastController::HandleAccepted(const QuestDefinition& definition) {
    const QuestEntry* quest = QuestToastPolicy::TryFindQuest(_quests, definition.QuestKey);
    // A quest on a retry isn't news, so it gets a reminder with the retry wording. One that isn't
    // in the list yet is announced as accepted.
    if (quest && quest->IsRetrying()) return Remind(definition.QuestKey, false);
    Announce(definition, QuestToastState::Accepted);
}

void QuestToastController::HandleDialogueEnded() {
    // The exchange empties the keys before the loop, so a later conversation doesn't repeat them.
    // Retries concern the quest as a whole, the waiting ones only its gathering step.
    for (const auto& questKey : std::exchange(_retryToastQuestKeys, {})) Remind(questKey, false);
    for (const auto& questKey : std::exchange(_waitingQuestKeys, {})) Remind(questKey, true);
}

void QuestToastController::Announce(const QuestDefinition& definition, QuestToastState state) {
    if (!QuestToastPolicy::ShouldShowToast(definition)) return;
    const std::string& questKey = definition.QuestKey;
    const std::string description = definition.DescriptionLineId();
    // An accepted quest prefers its own line and falls back to the description. Other states use
    // the description from the start.
    const std::string lineId = state == QuestToastState::Accepted ? definition.AcceptedToastLineId() : description;
    const auto text = FirstLineOf({lineId, description});
    if (!text)
        return KivoWorldLog.Error(
            fmt::format("Skipped {} toast for quest ({}) because it has no toast or description line ({}, {})", EnumName(state),
                        questKey, lineId, description));
    // The toast outlives this call, so its check captures the state and the key by value. That
    // copies the string, although questKey is a reference here.
    Queue({.Text = *text,
           .State = state,
           .NpcKey = TryParseEnum<NpcKey>(definition.NpcKey).value_or(NpcKey::None),
           .QuestKey = questKey,
           .IsStale = [=, this] { return IsStale(state, questKey, false); }});
}

void QuestToastController::Remind(const std::string& questKey, bool isStepReminder) {
    // The dereference below counts on IsReminderStillNeeded being false for a quest that isn't in
    // the list.
    if (QuestToastPolicy::IsReminderStillNeeded(_quests, questKey, isStepReminder))
        TryRemind(*QuestToastPolicy::TryFindQuest(_quests, questKey), isStepReminder);
}

bool QuestToastController::TryRemind(const QuestEntry& quest, bool isStepReminder) {
    std::vector lineIds{quest.ReminderToastLineId(), quest.DescriptionLineId};
    // The ids stand in order of preference: a retry tries its own line, then the reminder, then
    // the description.
    if (quest.IsRetrying()) lineIds.insert(lineIds.begin(), quest.RetryToastLineId());
    const auto text = FirstLineOf(lineIds);
    if (!text) return false;
    const auto state = quest.IsRetrying() ? QuestToastState::Retry : QuestToastState::Reminder;
    // The check copies the key and doesn't hold on to the entry, which may belong to a list that
    // is replaced before the toast is shown.
    Queue({.Text = *text,
           .State = state,
           .NpcKey = quest.QuestGiver,
           .QuestKey = quest.QuestKey,
           .IsStale = [=, this, questKey = quest.QuestKey] { return IsStale(state, questKey, isStepReminder); }});
    return true;
}

void QuestToastController::Queue(QuestToast toast) {
    const NpcEntry* giver = _npcRegistry->TryGetNpcEntry(toast.NpcKey);
    // The icon comes from the giver's entry, so a toast without one is logged and not added.
    if (!giver)
        return KivoWorldLog.Error(
            fmt::format("Skipped {} toast for quest ({}) because its giver is unknown", EnumName(toast.State), toast.QuestKey));
    toast.Icon = giver->QuestToastIcon.Share();
    _toasts->Add(std::move(toast));
}

std::optional<std::string> QuestToastController::FirstLineOf(const std::vector<std::string>& lineIds) const {
    // The first id with a line wins, even if the text of that line is empty.
    for (const auto& lineId : lineIds)
        if (LocalizedDialogueLine line; _lines->TryGetLocalizedLine(lineId, line)) return line.Text;
    return {};
}

bool QuestToastController::IsStale(QuestToastState state, const std::string& questKey, bool isStepReminder) const {
    const QuestEntry* quest = QuestToastPolicy::TryFindQuest(_quests, questKey);
    const bool isRetrying = quest && quest->IsRetrying();
    // The list may still show a quest as open after its completion has been requested, so the
    // requests are looked at too.
    const bool isHandedIn = _completionRequestedQuestKeys.contains(questKey);
    const bool needsReminder = QuestToastPolicy::IsReminderStillNeeded(_quests, questKey, isStepReminder);
    switch (state) {
        case QuestToastState::Accepted:
            // Being accepted is old news once the quest is handed in, completed or on a retry.
            return isHandedIn || isRetrying || QuestToastPolicy::IsQuestCompleted(_quests, questKey);
        case QuestToastState::Reminder:
            // A quest that went into a retry after the toast was queued needs the retry wording,
            // so the plain reminder gives way.
            return isRetrying || !needsReminder;
        case QuestToastState::Retry:
            return isHandedIn || !needsReminder;
        default:
            // Results aren't undone by what follows, so their toasts don't go stale.
            return false;
    }
}
