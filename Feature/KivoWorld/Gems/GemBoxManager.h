#pragma once
#include "Gems/GemSignals.h"
#include "Injection/EntryPoints.h"
#include "PlayerState/IPlayerStateReader.h"
#include "Records/OrderedMap.h"
#include "Tasks/Living.h"

#include <set>

class WorldActionQueue;

// It speaks only through GemBoxesChangedSignal.
class IGemBoxManager {
public:
    virtual ~IGemBoxManager() = default;
};

// Keeps the boxes that the learner has yet to open: those of the player state, less those that have burst meanwhile.
class GemBoxManager final : public Living, public IGemBoxManager, public IStartable {
public:
    GemBoxManager(IPlayerStateReader& playerState, const WorldActionQueue& actions,
                  IPublisher<GemBoxesChangedSignal>& gemBoxesChanged, ISubscriber<GemBoxAcquiredSignal>& gemBoxAcquired)
        : _playerState(playerState), _actions(actions), _gemBoxesChanged(gemBoxesChanged), _gemBoxAcquired(gemBoxAcquired) {}

    void Start() override;

private:
    void OnLoaded();
    void PublishSnapshot();

    IPlayerStateReader& _playerState;
    const WorldActionQueue& _actions;
    IPublisher<GemBoxesChangedSignal>& _gemBoxesChanged;
    ISubscriber<GemBoxAcquiredSignal>& _gemBoxAcquired;
    OrderedMap<std::string, GemBoxEntry> _gemBoxes;
    std::set<std::string> _openedBoxes;  // the player state may not know of them yet
};
