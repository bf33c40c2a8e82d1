/*
 * Keeps the unopened boxes and publishes the whole list when a state is loaded or a listed box is
 * opened. Opened ids are remembered, so a state that still lists such a box can't bring it back.
 */
#include "Gems/GemBoxManager.h"

#include "Network/WorldActionQueue.h"

void GemBoxManager::Start() {
    // Read before subscribing, so the first loaded state is already filtered by these ids.
    for (const auto& action : _actions.Unanswered())  // of an earlier visit
        if (action.Type == "gem_box_acquired") _openedBoxes.insert(action.Payload["gemsActionPayload"]["gemId"].Text());
    _playerState.OnStatusChanged().Subscribe(*this, [this](const PlayerStateStatus& status) {
        if (status.Phase == PlayerStatePhase::Loaded) OnLoaded();
    });
    _gemBoxAcquired.Subscribe(*this, [this](const GemBoxAcquiredSignal& signal) {
        _openedBoxes.insert(signal.GemBoxId);
        // The id is remembered even if the box isn't listed, but only a real removal is published.
        if (_gemBoxes.erase(signal.GemBoxId)) PublishSnapshot();
    });
}

void GemBoxManager::OnLoaded() {
    const auto* state = _playerState.Current();
    // A state without a box list leaves the present boxes as they are; an empty list clears them.
    if (!state || !state->GemState || !state->GemState->GemBoxes) return;
    _gemBoxes.clear();
    // The gems of a box without an id could not be reported.
    for (const auto& entry : *state->GemState->GemBoxes)
        if (entry.State != "acquired" && !entry.GemBoxId.empty() && !_openedBoxes.contains(entry.GemBoxId))
            _gemBoxes[entry.GemBoxId] = entry;
    PublishSnapshot();
}

void GemBoxManager::PublishSnapshot() {
    GemBoxesChangedSignal signal;
    for (const auto& [id, entry] : _gemBoxes) signal.GemBoxes.push_back(entry);
    _gemBoxesChanged.Publish(signal);
}
