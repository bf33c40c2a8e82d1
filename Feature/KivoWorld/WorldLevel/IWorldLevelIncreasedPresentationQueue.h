#pragma once
#include "Dialogue/PostDialogueSignals.h"
#include "Tasks/Task.h"

#include <functional>

// Presents changes of the world score one after the other, and decides who may take over the screen:
//
//   a conversation             never waits
//   a prioritized prompt       waits for whatever is on screen, and meanwhile lets no reward stage begin
//   an attention presentation  (level-up modal, unlock reveal) also waits for prioritized prompts
//   an ordinary prompt         also waits until all rewards have been shown
class IWorldLevelIncreasedPresentationQueue {
public:
    using Presentation = std::function<Task<>(CancelToken)>;

    virtual ~IWorldLevelIncreasedPresentationQueue() = default;

    // A conversation or a prompt holds the screen, or a prioritized prompt waits for it.
    virtual bool IsAttentionBlocked() const = 0;
    // Cancelled when the course is reset, and when the activity ends.
    virtual CancelToken PresentationToken() const = 0;

    virtual void Enqueue(const PostDialogueWorldScoreChangedSignal& signal) = 0;
    // Drops the queued changes and cancels the presentation token.
    virtual void ResetForCourse() = 0;

    // Each waits for its turn, and holds the screen until `present` has ended.
    virtual Task<> PresentAttentionAsync(Presentation present, CancelToken token) = 0;
    virtual Task<> PresentPromptAsync(std::function<bool()> isReady, Presentation present, bool prioritize,
                                      CancelToken token) = 0;
};
