/*
 * Declares a relay that subscribes in its constructor and republishes through one queue per signal
 * type. Pass and PassLatest take signals in, Release lets them out, and both ways end in Publish.
 * They share _isActive, which a started conversation sets and only Drain clears.
 */
#pragma once
#include "Dialogue/ConversationSignals.h"
#include "Dialogue/IPostDialogueGate.h"
#include "Dialogue/PostDialogueSignals.h"
#include "Inventory/InventorySignals.h"
#include "Messaging/MessageChannel.h"
#include "Quest/QuestSignals.h"
#include "WorldLevel/WorldLevelSignals.h"

#include <deque>

class IWorldLevelIncreasedPresentationQueue;

// Keeps toasts, markers and level-ups from interrupting the conversation that caused them. Changes of quests, items and the
// world score are published again as post-dialogue signals: at once, or when the open conversation ends.
class PostDialogueManager final : public IPostDialogueGate, public Living {
public:
    PostDialogueManager(IWorldLevelIncreasedPresentationQueue& presentations,
                        IPublisher<PostDialogueQuestAcceptedSignal>& postQuestAccepted,
                        IPublisher<PostDialogueQuestCompletedSignal>& postQuestCompleted,
                        IPublisher<PostDialogueItemGrantedSignal>& postItemGranted,
                        IPublisher<PostDialogueWorldScoreChangedSignal>& postWorldScore,
                        IPublisher<PostDialogueQuestListChangedSignal>& postQuestList,
                        IPublisher<PostDialogueInventoryListChangedSignal>& postInventoryList,
                        ISubscriber<DialogueStartedSignal>& started, ISubscriber<DialogueCompletedSignal>& completed,
                        ISubscriber<DialogueCanceledSignal>& canceled, ISubscriber<QuestAcceptedSignal>& questAccepted,
                        ISubscriber<QuestCompletedSignal>& questCompleted, ISubscriber<ItemGrantedSignal>& itemGranted,
                        ISubscriber<WorldScoreChangedSignal>& worldScore, ISubscriber<QuestListChangedSignal>& questList,
                        ISubscriber<InventoryListChangedSignal>& inventoryList);

    // Already false while held signals are being released, unless a subscriber has opened another
    // conversation meanwhile.
    bool IsDialogueGateActive() const override { return _isActive; }

private:
    // The signals of one type that wait for the end of the conversation.
    template <class Signal>
    struct Held {
        // Held as a reference, so the publisher must outlive the manager.
        IPublisher<Signal>& Publisher;
        std::deque<Signal> Waiting{};
    };

    // The templates are defined in the source file, so they can be used only from there.
    template <class Signal>
    void Pass(Held<Signal>& held, Signal signal);
    template <class Signal>
    void PassLatest(Held<Signal>& held, Signal signal);
    template <class Signal>
    void Release(Held<Signal>& held);
    template <class Signal>
    void Publish(Held<Signal>& held, const Signal& signal);
    // For their own signals these two overloads win over the template, which gives quest lists and
    // world scores their extra steps without a type check in Pass or Release.
    void Publish(Held<PostDialogueQuestListChangedSignal>& held, const PostDialogueQuestListChangedSignal& signal);
    void Publish(Held<PostDialogueWorldScoreChangedSignal>& held, const PostDialogueWorldScoreChangedSignal& signal);
    void HandleWorldScoreChanged(const WorldScoreChangedSignal& signal);
    void Drain();

    IWorldLevelIncreasedPresentationQueue& _presentations;
    Held<PostDialogueQuestAcceptedSignal> _questsAccepted;
    Held<PostDialogueQuestCompletedSignal> _questsCompleted;
    Held<PostDialogueItemGrantedSignal> _itemsGranted;
    // Keeps separate steps: changes from level 2 to 3 and from 3 to 4 are both released, in that
    // order.
    Held<PostDialogueWorldScoreChangedSignal> _worldScores;
    // This queue and the next never hold more than one signal, as PassLatest clears them before it
    // adds.
    Held<PostDialogueQuestListChangedSignal> _questList;
    Held<PostDialogueInventoryListChangedSignal> _inventoryList;
    bool _isActive = false;
    // Keeps its value after the conversation ends, so it means something only while _isActive is
    // true.
    NpcKey _npcKey = NpcKey::None;
    // True while a quest list is going out to subscribers. A list that comes in the meantime is
    // only stored in _newerQuestList, replacing one already there.
    bool _isPublishingQuestList = false;
    std::optional<PostDialogueQuestListChangedSignal> _newerQuestList;
};
