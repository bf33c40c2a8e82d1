#pragma once
#include "Dialogue/PostDialogueSignals.h"
#include "Tasks/Task.h"

#include <functional>

// Presents changes of the world score one after another, and decides who may take over the screen.
class IWorldLevelIncreasedPresentationQueue {
public:
    using Presentation = std::function<Task<>(CancelToken)>;

    virtual ~IWorldLevelIncreasedPresentationQueue() = default;

    // A conversation, a prompt or the request for a prioritized prompt holds the screen.
    virtual bool IsAttentionBlocked() const = 0;
    // Belongs to the present course, and is cancelled when that is reset.
    virtual CancelToken PresentationToken() const = 0;
    virtual void Enqueue(const PostDialogueWorldScoreChangedSignal& signal) = 0;
    virtual void ResetForCourse() = 0;
    // Both wait for their turn on the screen.
    virtual Task<> PresentAttentionAsync(Presentation present, CancelToken token) = 0;
    virtual Task<> PresentPromptAsync(std::function<bool()> isReady, Presentation present, bool prioritize,
                                      CancelToken token) = 0;
};
