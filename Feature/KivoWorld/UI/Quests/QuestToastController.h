/*
 * Stands between the signals about quests and conversations and the queue of toasts. Construct
 * subscribes to the signals, whose handlers use the private methods, while TryRemind is open to
 * callers that have decided for themselves that a reminder is due. The sets and lists of keys
 * carry what one signal leaves for a later one.
 */
#pragma once
#include "Dialogue/ConversationSignals.h"
#include "Dialogue/IDialogueLineLookup.h"
#include "Dialogue/PostDialogueSignals.h"
#include "Npc/NpcDisplayNames.h"
#include "Npc/NpcRegistry.h"
#include "Quest/QuestSignals.h"
#include "UI/Quests/QuestToastQueue.h"

#include <set>

// Turns what happens to quests into toasts, and reminds of those that somebody still waits for.
class QuestToastController final : public Component {
public:
    // Must run before TryRemind, which uses the line lookup and the registry unchecked.
    void Construct(IDialogueLineLookup& lines, INpcDisplayNames& displayNames, const NpcRegistry& npcRegistry,
                   ISubscriber<QuestListChangedSignal>& questList,
                   ISubscriber<QuestCompletionRequestedSignal>& completionRequested,
                   ISubscriber<PostDialogueQuestAcceptedSignal>& accepted,
                   ISubscriber<PostDialogueQuestCompletedSignal>& completed, ISubscriber<QuestRetriedSignal>& retried,
                   ISubscriber<QuestToastPreviewRequestedSignal>& previews,
                   ISubscriber<QuestReminderToastRequestedSignal>& reminders, ISubscriber<DialogueStartedSignal>& dialogueStarted,
                   ISubscriber<DialogueCompletedSignal>& dialogueCompleted,
                   ISubscriber<DialogueCanceledSignal>& dialogueCanceled);

    // A step reminder concerns only the quest's gathering step. False when there is nothing to say.
    bool TryRemind(const QuestEntry& quest, bool isStepReminder);

private:
    void HandleAccepted(const QuestDefinition& definition);
    void HandleDialogueEnded();
    void Announce(const QuestDefinition& definition, QuestToastState state);
    // Starts from a key and stays silent when the reminder is no longer needed, a test that
    // TryRemind leaves out.
    void Remind(const std::string& questKey, bool isStepReminder);
    void Queue(QuestToast toast);
    std::optional<std::string> FirstLineOf(const std::vector<std::string>& lineIds) const;
    // Called from the check inside a queued toast, so it judges by the state at that moment and
    // not by that at queueing.
    bool IsStale(QuestToastState state, const std::string& questKey, bool isStepReminder) const;

    Ref<QuestToastQueue> _toasts;

    IDialogueLineLookup* _lines = nullptr;
    INpcDisplayNames* _displayNames = nullptr;
    const NpcRegistry* _npcRegistry = nullptr;

    // Replaced whole by each list signal, so pointers to its entries must not be kept beyond a
    // call.
    std::vector<QuestEntry> _quests;
    // Bridges the time between a request for completion and the list that shows it.
    std::set<std::string> _completionRequestedQuestKeys;
    // Their reminders follow when the conversation has ended.
    std::set<std::string> _retryToastQuestKeys;
    // Set anew at the start of each conversation and emptied at its end.
    std::vector<std::string> _waitingQuestKeys;

public:
    using Serialised = Members<QuestToastController, &QuestToastController::_toasts>;
};
