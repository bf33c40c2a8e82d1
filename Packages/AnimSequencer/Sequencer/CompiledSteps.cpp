/*
 * Turns its own copy of the steps into one timeline and keeps the callbacks that pose the targets.
 * Construction records the original state. Compile then estimates the times, collects the starting
 * poses and lays out the steps behind them. The actions hold plain pointers to the steps in the
 * copy, so that list must not be resized afterwards.
 */
#include "AnimSequencer/Sequencer/CompiledSteps.h"

#include "AnimSequencer/Abstraction/ISequence.h"

#include <algorithm>

namespace {

// Leaves room for the preparation, which runs at 0.
constexpr float FirstStepTime = 0.001f;

void EachStep(CompiledSteps::StepList& steps, auto visit) {
    for (auto& step : steps)
        if (step) visit(*step);
}

}  // namespace

CompiledSteps::CompiledSteps(AnimSequencer& sequencer, StepList steps) : _steps(std::move(steps)) {
    EachStep(_steps, [&](auto& step) {
        for (auto& action : step.Actions())
            if (action) action = action->Clone();  // several sequencers may have been given the same steps
        step.Initialise();
        step.Sequencer = &sequencer;
    });
    EachStep(_steps, [this](auto& step) { step.Cache(_resetMap); });
}

float CompiledSteps::Compile(ISequence& sequence) {
    EstimateTimes(_steps);  // by which the earliest step prepares each property
    // Otherwise compiling again would keep the claims of the last time.
    _preparationMap.Clear();
    EachStep(_steps, [this](auto& step) { step.Prepare(_preparationMap); });
    _preparationMap.PrependActions(sequence);

    FlowTiming timing{.Time = FirstStepTime};
    float length = 0;
    EachStep(_steps, [&](auto& step) {
        step.Perform(sequence, timing);
        if (step.Flow == AnimSequencerStep::FlowTypes::Independent) length = std::max(length, step.Delay + step.Duration);
    });
    length = std::max(length, timing.Time + timing.Stride);
    // The callback also owns this object, and so keeps alive the preparation map, which the
    // prepended callback reaches by a plain pointer.
    sequence.InsertCallback(length, [self = shared_from_this()] {});  // a last step without actions takes its time too
    return length;
}

// Two appended steps of 0.4 and 0.3 seconds start at 0 and 0.4, which makes the loop 0.7 long.
float CompiledSteps::EstimateTimes(StepList& steps) {
    FlowTiming timing;
    float oneLoop = 0;
    EachStep(steps, [&](auto& step) {
        step.TotalDuration = step.UpdateTiming(timing);
        step.Time = step.StartIn(timing);
        oneLoop = std::max(oneLoop, step.Time + step.TotalDuration);
    });
    return oneLoop;
}

void CompiledSteps::OnDestroyed() {
    EachStep(_steps, [](auto& step) { step.OnDestroyed(); });
}
