/*
 * Passes on XP from the player state, as a signal for each published learner state and as a direct
 * read of the current snapshot. It stores no total of its own, so the two have a single source.
 */
#pragma once
#include "Injection/EntryPoints.h"
#include "PlayerState/IPlayerStateReader.h"
#include "PlayerState/XpSignals.h"

class IXpManager {
public:
    virtual ~IXpManager() = default;
    virtual std::int64_t GetCurrentXp() const = 0;  // 0 before the player state has loaded
};

// Announces the learner's total XP whenever the player state tells it.
class PlayerStateXpManager final : public IXpManager, public IInitializable, public Living {
public:
    PlayerStateXpManager(IPlayerStateReader& playerState, IPublisher<XpChangedSignal>& xpChanged)
        : _playerState(playerState), _xpChanged(xpChanged) {}

    void Initialize() override {
        // The stream starts with its latest value, so a state loaded earlier is announced too. A
        // change of gems alone also sends a signal, with an unchanged total.
        _playerState.OnLearnerStateChanged().Subscribe(
            *this, [this](const LearnerState& state) { _xpChanged.Publish({state.TotalXp}); });
    }
    std::int64_t GetCurrentXp() const override {
        const auto* snapshot = _playerState.Current();
        return snapshot && snapshot->LearnerState ? snapshot->LearnerState->TotalXp : 0;
    }

private:
    IPlayerStateReader& _playerState;
    IPublisher<XpChangedSignal>& _xpChanged;
};
