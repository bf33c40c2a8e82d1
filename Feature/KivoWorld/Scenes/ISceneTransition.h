#pragma once
#include "Tasks/Task.h"

// Hides the screen while one place is swapped for another.
class ISceneTransition {
public:
    virtual ~ISceneTransition() = default;
    virtual void CoverImmediately() = 0;
    virtual Task<> TransitionOutAsync(CancelToken token) = 0;  // until the screen is covered
    virtual Task<> TransitionInAsync(CancelToken token) = 0;   // until it is revealed
    virtual void ResetTransition() = 0;
};
