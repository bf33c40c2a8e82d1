#pragma once
#include "Tasks/Task.h"

class ISessionCompletionPresenter {
public:
    virtual ~ISessionCompletionPresenter() = default;
    // Plays the celebration and then asks to leave the world. A preview puts the world back as it was instead.
    virtual Task<> PresentAsync(CancelToken token, bool preview) = 0;
};

// Has a completed session celebrated, in the town, once nothing else is in the way.
class IQuestCompletePresentationQueue {
public:
    virtual ~IQuestCompletePresentationQueue() = default;
    virtual void Register(Ref<ISessionCompletionPresenter> presenter) = 0;
    // Only if this is still the presenter.
    virtual void Unregister(const ISessionCompletionPresenter& presenter) = 0;
    // Only in the town, and while no celebration is scheduled.
    virtual void Preview() = 0;
};
