#pragma once
#include "Messaging/Event.h"
#include "Tasks/Task.h"
#include "WorldLevel/WorldLevelSignals.h"

// Shows one kind of unlock in the town: a building, the way to the TV, a newcomer. Implementations are Living.
class IUnlockPresenter {
public:
    virtual ~IUnlockPresenter() = default;
    virtual bool CanPresent(const ContentUnlockedSignal& unlock) const = 0;
    // Ends when the reveal is over.
    virtual Task<> PresentAsync(ContentUnlockedSignal unlock, CancelToken token) = 0;
};

// Keeps single unlocks back after their level has been celebrated.
class IUnlockPresentationHold {
public:
    virtual ~IUnlockPresentationHold() = default;
    virtual bool IsHeld(const std::string& unlockId) const = 0;
    virtual Event<>& Changed() = 0;
};

// Holds announced unlocks until the reward presentation reaches them, then has them shown one at a time.
class IUnlockPresentationQueue {
public:
    virtual ~IUnlockPresentationQueue() = default;
    // Of two presenters that accept an unlock, the one that registered first shows it. Registering twice counts once.
    virtual void Register(IUnlockPresenter& presenter) = 0;
    virtual void Unregister(const IUnlockPresenter& presenter) = 0;
    // It was announced, and its turn hasn't come yet.
    virtual bool IsPending(const std::string& unlockId) const = 0;
};
