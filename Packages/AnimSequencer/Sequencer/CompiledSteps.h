#pragma once
#include "AnimSequencer/Sequencer/AnimSequencerStep.h"
#include "AnimSequencer/Sequencer/ObjectActionMap.h"

#include <optional>

// The copy of a sequencer's steps that it plays. It records how their targets were when it was made, and lays the steps out on
// the timeline of a sequence.
class CompiledSteps : public std::enable_shared_from_this<CompiledSteps> {
public:
    using StepList = std::vector<std::optional<FlowMotionStep>>;

    CompiledSteps(AnimSequencer& sequencer, StepList steps);

    // Returns the length of one loop. The sequence keeps this object for as long as it needs it.
    float Compile(ISequence& sequence);
    void PrepareTargets() const { _preparationMap.InvokeActions(); }  // as the animation finds them; once compiled
    void RestoreTargets() const { _resetMap.InvokeActions(); }
    void OnDestroyed();

    // Tells the steps when they start and how long they take. Returns the length of one loop, in which steps outside the flow
    // count with their loops.
    static float EstimateTimes(StepList& steps);

private:
    StepList _steps;
    ObjectActionMap _resetMap, _preparationMap;
};
