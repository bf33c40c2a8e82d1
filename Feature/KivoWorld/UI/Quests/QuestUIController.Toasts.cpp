// Which toasts are queued, when they are shown, and which have gone stale by then.
#include "UI/Quests/QuestUIController.h"

#include "Foundation/Extensions.h"
#include "Foundation/KivoWorldLog.h"
#include "Tasks/Finally.h"
#include "UI/Quests/QuestToastPolicy.h"

#include <fmt/format.h>

namespace {

constexpr double ToastAnimatedInTimeoutSeconds = 2;

// In the order of QuestToastState.
constexpr std::array TrackedToastStates{"accepted", "completed", "failed", "reminder", "retry"};

bool IsGathering(const QuestEntry& quest) {
    return quest.State == QuestState::Accepted && quest.Substate == QuestSubstate::Gather;
}

}  // namespace

void QuestUIController::HandleQuestAccepted(const QuestDefinition& definition) {
    const QuestEntry* quest = FindQuest(definition.QuestKey);
    // Accepting a quest again for another try announces the retry instead; TryQueueReminder picks
    // that state from the quest.
    if (quest && quest->IsRetrying()) return QueueQuestReminder(definition.QuestKey, false);
    ShowToast(definition, QuestToastState::Accepted);
}

void QuestUIController::ShowToast(const QuestDefinition& definition, QuestToastState state) {
    if (!QuestToastPolicy::ShouldShowToast(definition)) return;
    const std::string description = definition.DescriptionLineId();
    // An accepted toast prefers its own line and falls back to the description. The other states
    // have just the description, so both ids are then the same.
    const std::string lineId = state == QuestToastState::Accepted ? definition.AcceptedToastLineId() : description;
    const auto text = FirstLineOf({lineId, description});
    if (!text)
        return KivoWorldLog.Error(
            fmt::format("Skipped {} toast for quest ({}) because it has no toast or description line ({}, {})", EnumName(state),
                        definition.QuestKey, lineId, description));
    // A key that can't be parsed becomes None, and QueueToast decides by the registry whether
    // there is such a giver.
    QueueToast(*text, state, TryParseEnum<NpcKey>(definition.NpcKey).value_or(NpcKey::None), definition.QuestKey, false);
}

void QuestUIController::ShowPreviewToast(NpcKey npcKey, QuestToastState state) {
    // The empty quest key marks a preview: it isn't tracked, is never a repeat or stale, and a tap
    // leads to the character instead of a quest.
    QueueToast(fmt::format("{}'s Task {}", _displayNames->GetDisplayName(npcKey), EnumName(state)), state, npcKey, {}, false);
}

void QuestUIController::QueueQuestReminder(const std::string& questKey, bool isStepReminder) {
    // The check also proves that the quest is in _quests and accepted.
    if (QuestToastPolicy::IsReminderStillNeeded(_quests, questKey, isStepReminder))
        TryQueueReminder(*FindQuest(questKey), isStepReminder);
}

bool QuestUIController::TryQueueReminder(const QuestEntry& quest, bool isStepReminder) {
    std::vector lineIds{quest.ReminderToastLineId(), quest.DescriptionLineId};
    // For a retry the order is retry line, reminder line, description; the first that has a text
    // is used.
    if (quest.IsRetrying()) lineIds.insert(lineIds.begin(), quest.RetryToastLineId());
    const auto text = FirstLineOf(lineIds);
    if (!text) return false;
    const auto state = quest.IsRetrying() ? QuestToastState::Retry : QuestToastState::Reminder;
    QueueToast(*text, state, quest.QuestGiver, quest.QuestKey, isStepReminder);
    // True means that a text was found and passed on. QueueToast may still drop it, for instance
    // as a repeat.
    return true;
}

std::optional<std::string> QuestUIController::FirstLineOf(const std::vector<std::string>& lineIds) const {
    for (const auto& lineId : lineIds)
        if (LocalizedDialogueLine line; _lines->TryGetLocalizedLine(lineId, line)) return line.Text;
    return {};
}

void QuestUIController::QueueToast(std::string text, QuestToastState state, NpcKey npcKey, std::string questKey,
                                   bool isStepReminder) {
    // The giver supplies the icon, so a toast without a known giver isn't queued at all.
    const NpcEntry* giver = _npcRegistry->TryGetNpcEntry(npcKey);
    if (!giver)
        return KivoWorldLog.Error(
            fmt::format("Skipped {} toast for quest ({}) because its giver is unknown", EnumName(state), questKey));

    const auto isSame = [&](const PendingToast& other) { return other.State == state && other.QuestKey == questKey; };
    // Looks at the toast on screen as well as those waiting. It has to come before the push, which
    // moves questKey away.
    const bool isRepeated = (_presentedToast && isSame(*_presentedToast)) || std::ranges::any_of(_pendingToasts, isSame);
    if (isRepeated && QuestToastPolicy::IsReminder(state) && !questKey.empty()) return;

    _pendingToasts.push_back(
        {std::move(text), giver->QuestToastIcon.Share(), state, std::move(questKey), npcKey, isStepReminder});
    PublishToastShowing();
    // The flag is set for the whole run, including waits, so a toast that is added meanwhile is
    // picked up by the running loop.
    if (!_isShowingToast) RunToastsAsync().Forget();
}

Task<> QuestUIController::RunToastsAsync() {
    _isShowingToast = true;
    // Runs on cancellation too. A flag left set would keep QueueToast from ever starting the loop
    // again. The publish covers a last toast that was stale and so never changed the view.
    const Finally done([this] {
        _isShowingToast = false;
        PublishToastShowing();
    });
    while (!_pendingToasts.empty()) {
        if (!MayShowToast()) co_await WaitUntil([this] { return MayShowToast(); }, Ended());
        const PendingToast toast = _pendingToasts.front();
        _pendingToasts.pop_front();
        // Asked after the wait, since a conversation may have moved the quest on. The copy is
        // already off the queue, so skipping it goes straight to the next.
        if (IsStale(toast)) continue;

        // The queue goes on after a toast that was cut short or failed: the celebration waits until it is empty.
        try {
            co_await Quietly(PresentToastAsync(toast));
        } catch (const std::exception& failure) { KivoWorldLog.Exception(failure); }
        // Quietly swallows the cancellation of a single toast, which should let the loop go on,
        // but also that of the controller, which has to end it.
        Ended().ThrowIfCancelled();
    }
}

Task<> QuestUIController::PresentToastAsync(PendingToast toast) {
    if (!toast.QuestKey.empty())
        _tracking->TrackUiShow("hud", "toast", "quest_toast", TrackedToastStates.at(std::size_t(toast.State)));
    // An accepted quest's toast and reminders make no sound here.
    if (toast.State == QuestToastState::Completed) _sfx->Play(_questCompletedSfx);
    // Set just while the view has the toast. HandleToastClicked and the repeat check rely on it,
    // and the guard resets it even when the toast is cut short.
    _presentedToast = toast;
    const Finally done([this] { _presentedToast.reset(); });
    co_await _toastView->ShowToastAsync(toast.Text, toast.Icon, toast.State, Ended());
}

bool QuestUIController::MayShowToast() const {
    // Asked only before a toast opens; it doesn't close one that is already open.
    return IsActive() && _toastView && _toastView->IsActive() && !_dialogueActive && !_dialogueGate->IsDialogueGateActive();
}

bool QuestUIController::IsStale(const PendingToast& toast) const {
    if (toast.QuestKey.empty()) return false;
    const QuestEntry* quest = FindQuest(toast.QuestKey);
    const bool isRetrying = quest && quest->IsRetrying();
    const bool isHandedIn = _completionRequestedQuestKeys.contains(toast.QuestKey);
    // Uses the toast's own kind: a step reminder lapses once the quest leaves the gathering step,
    // while a general one holds as long as the quest is accepted.
    const bool needsReminder = QuestToastPolicy::IsReminderStillNeeded(_quests, toast.QuestKey, toast.IsStepReminder);
    switch (toast.State) {
        case QuestToastState::Accepted:
            // An accepted toast that waited behind a conversation is old news if the quest was
            // handed in, completed or put up for a retry in the meantime.
            return isHandedIn || isRetrying || QuestToastPolicy::IsQuestCompleted(_quests, toast.QuestKey);
        case QuestToastState::Reminder:
            // A quest that has turned to retrying calls for the Retry toast, with its other text.
            return isRetrying || !needsReminder;
        case QuestToastState::Retry:
            return isHandedIn || !needsReminder;
        // Completed and failed toasts report a result, which later changes to the quest don't
        // undo.
        default:
            return false;
    }
}

void QuestUIController::PublishToastShowing() {
    // The loop's guard can call this while the controller is ending; the first test then makes the
    // last published value false.
    const bool isShowing = !Ended().IsCancelled() && IsActive() && (_toastViewShowing || !_pendingToasts.empty());
    if (std::exchange(_publishedToastShowing, isShowing) != isShowing) _toastShowing->Publish({isShowing});
}

Task<> QuestUIController::AwaitActiveToastAsync(RewardContext, CancelToken token) {
    // The flag is also set while the loop waits for a conversation to end. In that case the stage
    // may use up its whole two seconds.
    if (!_isShowingToast) co_return;
    CancelSource patience({token});
    patience.CancelAfter(ToastAnimatedInTimeoutSeconds);
    co_await Quietly(WaitUntil([this] { return _toastView && _toastView->AnimatedIn(); }, patience));
    // The timeout passes as a normal end; only the caller's own cancellation is thrown on.
    token.ThrowIfCancelled();
}

void QuestUIController::HandleToastClicked() {
    if (!_presentedToast || !QuestToastPolicy::IsTappable(_presentedToast->State)) return;
    // Copied first, because hiding the toast cancels its presentation, and that resets
    // _presentedToast.
    const PendingToast toast = *_presentedToast;
    _toastView->HideToastImmediately();

    const auto destination = toast.QuestKey.empty()
                                 ? _destinations->TryResolveNpc(toast.NpcKey)
                                 : _destinations->TryResolve(toast.QuestKey, toast.State == QuestToastState::Retry);
    if (!destination)
        return KivoWorldLog.Warning(
            fmt::format("Tapped quest toast ({}, {}) has nowhere to go", toast.QuestKey, EnumName(toast.NpcKey)));
    _navigator->NavigateAsync(*destination, _navigator->Level(), _questTapSceneChangeTransition).Forget();
}

Task<> QuestUIController::RemindOnSceneEntryAsync() {
    // The quests, the end of the transition and the scene's id may come in any order, so all three
    // are awaited together.
    co_await WaitUntil([this] { return _hasQuests && !_scenes->IsTransitioning() && _scenes->CurrentSceneId(); }, Ended());
    _reminderSceneId = *_scenes->CurrentSceneId();
    // Loops over a copy, so a change to _quests while reminders are queued can't invalidate the
    // iteration.
    for (const QuestEntry& quest : auto(_quests)) {
        if (!IsGathering(quest) || (quest.QuestType != QuestType::Read && quest.QuestType != QuestType::Relay)) continue;
        // Has to come before the call, which ignores quests that aren't candidates.
        _reminderCandidates.insert(quest.QuestKey);
        TrySceneReminder(quest.QuestKey);
    }
}

// Once, when what the quest asks for is in this place: its note, or the mart's television.
void QuestUIController::TrySceneReminder(const std::string& questKey) {
    const QuestEntry* quest = FindQuest(questKey);
    // The quest may have moved on since it became a candidate, so its step is checked again.
    if (!quest || !_reminderCandidates.contains(questKey) || !IsGathering(*quest)) return;
    // Candidates are Read or Relay quests, so the second branch stands for Relay.
    const bool isHere = quest->QuestType == QuestType::Read ? _readings->IsReadingPlacedInScene(questKey, _reminderSceneId)
                                                            : _reminderSceneId == SceneId::KivoMart;
    // Erased only once a text was queued. A quest whose place isn't here, or that has no line yet,
    // stays a candidate for a later call.
    if (isHere && TryQueueReminder(*quest, true)) _reminderCandidates.erase(questKey);
}
