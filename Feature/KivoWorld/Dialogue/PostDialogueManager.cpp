/*
 * Sorts incoming changes by whether a conversation is open: Pass publishes them at once or queues
 * them by type, and Drain releases the queues when the conversation completes or is canceled.
 * Quest and inventory lists keep only their latest state, while the other types keep each change
 * in order. World scores also feed the presentation queue, and the first score of a course
 * discards the waiting changes of quests, items and score.
 */
#include "Dialogue/PostDialogueManager.h"

#include "Tasks/Finally.h"
#include "WorldLevel/IWorldLevelIncreasedPresentationQueue.h"

template <class Signal>
void PostDialogueManager::Pass(Held<Signal>& held, Signal signal) {
    if (_isActive)
        held.Waiting.push_back(std::move(signal));
    else
        Publish(held, signal);
}

// A list replaces the one that is held, also when it comes in the middle of a drain: the older one must not follow it.
template <class Signal>
void PostDialogueManager::PassLatest(Held<Signal>& held, Signal signal) {
    held.Waiting.clear();
    Pass(held, std::move(signal));
}

// A subscriber may open the next conversation; the rest then waits for that one.
template <class Signal>
void PostDialogueManager::Release(Held<Signal>& held) {
    while (!_isActive && !held.Waiting.empty()) {
        // The signal leaves the queue before it is published, because a subscriber may add to this
        // queue or clear it during the call.
        const Signal signal = std::move(held.Waiting.front());
        held.Waiting.pop_front();
        Publish(held, signal);
    }
}

// Serves quest acceptance, quest completion, granted items and the inventory list. For the other
// two types the compiler prefers the non-template overloads.
template <class Signal>
void PostDialogueManager::Publish(Held<Signal>& held, const Signal& signal) {
    held.Publisher.Publish(signal);
}

PostDialogueManager::PostDialogueManager(
    IWorldLevelIncreasedPresentationQueue& presentations, IPublisher<PostDialogueQuestAcceptedSignal>& postQuestAccepted,
    IPublisher<PostDialogueQuestCompletedSignal>& postQuestCompleted, IPublisher<PostDialogueItemGrantedSignal>& postItemGranted,
    IPublisher<PostDialogueWorldScoreChangedSignal>& postWorldScore,
    IPublisher<PostDialogueQuestListChangedSignal>& postQuestList,
    IPublisher<PostDialogueInventoryListChangedSignal>& postInventoryList, ISubscriber<DialogueStartedSignal>& started,
    ISubscriber<DialogueCompletedSignal>& completed, ISubscriber<DialogueCanceledSignal>& canceled,
    ISubscriber<QuestAcceptedSignal>& questAccepted, ISubscriber<QuestCompletedSignal>& questCompleted,
    ISubscriber<ItemGrantedSignal>& itemGranted, ISubscriber<WorldScoreChangedSignal>& worldScore,
    ISubscriber<QuestListChangedSignal>& questList, ISubscriber<InventoryListChangedSignal>& inventoryList)
    : _presentations(presentations),
      _questsAccepted{postQuestAccepted},
      _questsCompleted{postQuestCompleted},
      _itemsGranted{postItemGranted},
      _worldScores{postWorldScore},
      _questList{postQuestList},
      _inventoryList{postInventoryList} {
    started.Subscribe(*this, [this](const DialogueStartedSignal& signal) {
        _npcKey = signal.NpcKey;
        _isActive = true;
    });
    completed.Subscribe(*this, [this](const auto&) { Drain(); });
    canceled.Subscribe(*this, [this](const auto&) { Drain(); });
    questAccepted.Subscribe(*this, [this](const auto& signal) { Pass(_questsAccepted, {signal.Definition}); });
    questCompleted.Subscribe(
        *this, [this](const auto& signal) { Pass(_questsCompleted, {signal.Definition, signal.Result, signal.XpAwarded}); });
    itemGranted.Subscribe(*this, [this](const auto& signal) { Pass(_itemsGranted, {signal.Variant}); });
    worldScore.Subscribe(*this, [this](const auto& signal) { HandleWorldScoreChanged(signal); });
    questList.Subscribe(*this, [this](const auto& signal) { PassLatest(_questList, {signal.Quests}); });
    inventoryList.Subscribe(*this, [this](const auto& signal) { PassLatest(_inventoryList, {signal.OwnedVariants}); });
}

// A subscriber may cause a new list. That one waits until all have seen the present one, so that everybody ends on the latest.
void PostDialogueManager::Publish(Held<PostDialogueQuestListChangedSignal>& held,
                                  const PostDialogueQuestListChangedSignal& signal) {
    // If lists B and C arrive while A is being published, the nested calls only store them, C over
    // B, and return. The outer loop then publishes C, and B is never seen.
    _newerQuestList = signal;
    if (std::exchange(_isPublishingQuestList, true)) return;
    // The flag must fall even when a subscriber throws, or later lists would be stored and never
    // published.
    const Finally done([this] { _isPublishingQuestList = false; });
    while (const auto list = std::exchange(_newerQuestList, std::nullopt)) held.Publisher.Publish(*list);
}

void PostDialogueManager::Publish(Held<PostDialogueWorldScoreChangedSignal>& held,
                                  const PostDialogueWorldScoreChangedSignal& signal) {
    const CancelToken course = _presentations.PresentationToken();  // a subscriber may reset the course
    held.Publisher.Publish(signal);
    // The first score of a course is a starting point and not a gain, so subscribers hear it but
    // nothing is queued for presentation.
    if (!signal.IsInitialForCourse && !course.IsCancelled()) _presentations.Enqueue(signal);
}

void PostDialogueManager::HandleWorldScoreChanged(const WorldScoreChangedSignal& signal) {
    // The character is noted on arrival. By the time a held change is released, the conversation
    // is closed and the key would read None.
    const PostDialogueWorldScoreChangedSignal change{.PrevLevel = signal.PrevLevel,
                                                     .Level = signal.Level,
                                                     .Score = signal.Score,
                                                     .LevelProgress = signal.LevelProgress,
                                                     .LevelRequirement = signal.LevelRequirement,
                                                     .DialogueNpcKey = _isActive ? _npcKey : NpcKey::None,
                                                     .IsInitialForCourse = signal.IsInitialForCourse};
    if (!signal.IsInitialForCourse) return Pass(_worldScores, change);

    // What is held belongs to the course before.
    _worldScores.Waiting.clear();
    _questsAccepted.Waiting.clear();
    _questsCompleted.Waiting.clear();
    _itemsGranted.Waiting.clear();
    _presentations.ResetForCourse();
    // This bypasses Pass, so the starting score goes out even during an open conversation. It
    // follows the reset, so that subscribers don't hear the new course while presentations of the
    // old one are still queued.
    Publish(_worldScores, change);
}

void PostDialogueManager::Drain() {
    // The flag falls first, since Release does nothing while it is set. If a subscriber opens a
    // conversation during one of these calls, the remaining ones return at once and their queues
    // wait for the next Drain.
    _isActive = false;
    Release(_questsAccepted);
    Release(_questsCompleted);
    Release(_itemsGranted);
    Release(_questList);
    Release(_inventoryList);
    Release(_worldScores);
}
