/*
 * Declares the queue that shows score changes in turn and guards the screen. Its state is a set of
 * flags and one counter, which the waiting coroutines test again until their turn comes.
 */
#pragma once
#include "Dialogue/ConversationSignals.h"
#include "Messaging/MessageChannel.h"
#include "WorldLevel/IWorldLevelIncreasedPresentationQueue.h"

#include <deque>

class IRewardPresentationDirector;

class LevelUpPresentationQueue final : public IWorldLevelIncreasedPresentationQueue, public Living {
public:
    LevelUpPresentationQueue(IRewardPresentationDirector& rewardDirector, ISubscriber<DialogueStartedSignal>& dialogueStarted,
                             ISubscriber<DialogueCompletedSignal>& dialogueCompleted,
                             ISubscriber<DialogueCanceledSignal>& dialogueCanceled, const CancelSource& activity);
    void Dispose();

    // An active attention presentation is not part of this; PresentAttentionAsync and
    // MayPromptStart test that flag themselves.
    bool IsAttentionBlocked() const override { return _activeDialogue || _promptActive || _priorityPromptRequests > 0; }
    // Replaced by each ResetForCourse, so a token fetched earlier belongs to the earlier course.
    CancelToken PresentationToken() const override { return _course; }
    void Enqueue(const PostDialogueWorldScoreChangedSignal& signal) override;
    void ResetForCourse() override;
    Task<> PresentAttentionAsync(Presentation present, CancelToken token) override;
    Task<> PresentPromptAsync(std::function<bool()> isReady, Presentation present, bool prioritize, CancelToken token) override;

private:
    void BeginDraining();
    Task<> DrainAsync();
    bool MayPromptStart(const std::function<bool()>& isReady, bool prioritize) const;

    IRewardPresentationDirector& _rewardDirector;
    // _course is built from _lifetime's token and so must be declared after it. Cancelling _course
    // leaves _lifetime running.
    CancelSource _lifetime, _course;
    bool _activeDialogue = false;  // a flag, not a count: any end of a conversation clears it
    // _isDraining also covers the wait for the end of the frame before the first change is shown.
    bool _isDraining = false, _attentionActive = false, _promptActive = false;
    int _priorityPromptRequests = 0;  // waiting or on screen
    std::deque<PostDialogueWorldScoreChangedSignal> _pendingPresentations;
};
