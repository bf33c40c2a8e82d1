#pragma once
#include "Tasks/Task.h"

// The item that the character of the open conversation holds out. Without such a character, nothing happens.
class INpcItemHandoffManager {
public:
    virtual ~INpcItemHandoffManager() = default;
    // The learner takes it.
    virtual Task<> ScaleOutHeldItemAsync(CancelToken token) = 0;
    // The character lowers its arm.
    virtual void ReleaseGiveHold() = 0;
};
