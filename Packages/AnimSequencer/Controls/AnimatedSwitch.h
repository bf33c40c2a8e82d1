#pragma once
#include "AnimSequencer/Controls/SwitchedObjects.h"
#include "AnimSequencer/Sequencer/AnimSequencer.h"

// What stands behind each two-sided state of a toggle. Its sequencer plays forward to turn on and backward to turn off.
// While it plays, the objects of both sides are shown; when it arrives, only those of the side that was reached.
class AnimatedSwitch {
public:
    struct Setup {
        const Ref<AnimSequencer>& Sequencer;  // without one the objects switch at once
        const SceneObjects& WhileOn;
        const SceneObjects& WhileOff;
        ActiveCounter& Counter;
        float ForwardsTimeScale = 1, BackwardsTimeScale = 1;
        bool SkipsForwards = false, SkipsBackwards = false;
    };

    // Jumps to a side and forgets the counts. Settle follows, once all switches that share the counter have been reset.
    void Reset(const Setup& setup, bool isOn);
    void Settle(const Setup& setup, bool isOn);
    // Starts a transition if the side has changed, and ends one that has arrived.
    void Follow(const Setup& setup, bool isOn);

private:
    void BeginTransition(const Setup& setup, bool isOn);

    SwitchedObjects _whileOn, _whileOff;
    bool _isOn = false, _isInTransition = false;
};
