/*
 * Lays a step out on a sequence and hands the sequencer's phases on to its actions. One FlowTiming
 * passes from step to step, so the steps must be visited in list order. Initialise comes first,
 * since it gives the actions their pointer to the step.
 */
#include "AnimSequencer/Sequencer/AnimSequencerStep.h"

#include "AnimSequencer/Abstraction/ISequence.h"

#include <algorithm>
#include <iterator>

template <class Visit>
void AnimSequencerStep::EachAction(Visit visit) {
    for (const auto& action : Actions())
        if (action) visit(action);
}

void AnimSequencerStep::MigrateToSerializedReference() {
    if (_nonSerializedActions.empty()) return;  // it has none of the older form
    _actions.clear();
    std::ranges::copy_if(_nonSerializedActions, std::back_inserter(_actions),
                         [](const auto& action) { return action && action->Enabled; });
}

void AnimSequencerStep::Initialise() {
    EachAction([this](const auto& action) { action->Initialise(*this); });
}

void AnimSequencerStep::Cache(ObjectActionMap& resetMap) {
    TargetTransform = TransformHelper(Target);
    EachAction([&](const auto& action) { action->Cache(resetMap); });
}

void AnimSequencerStep::Prepare(ObjectActionMap& preparationMap) {
    EachAction([&](const auto& action) { action->Prepare(preparationMap); });
}

void AnimSequencerStep::Perform(ISequence& sequence, FlowTiming& timing) {
    // The timing moves on first, because an appended step starts where the group before it ended.
    const float total = UpdateTiming(timing);
    const float start = StartIn(timing);
    EachAction([&](const auto& action) {
        action->Perform(start, sequence);
        // The start callback waits for the delay, while Perform gets the start without it.
        if (auto starting = std::dynamic_pointer_cast<ICustomActionStartAction>(action))
            sequence.InsertCallback(start + Delay, [starting] { starting->StartAction(); });
        if (auto completing = std::dynamic_pointer_cast<ICustomActionCompleteAction>(action))
            sequence.InsertCallback(start + total, [completing] { completing->CompleteAction(); });
    });
}

void AnimSequencerStep::OnDestroyed() {
    EachAction([](const auto& action) { action->OnDestroyed(); });
}

float AnimSequencerStep::UpdateTiming(FlowTiming& timing) const {
    if (Flow == FlowTypes::Append) timing = {.Time = timing.Time + timing.Stride};
    float total = Delay + Duration;
    // An endless count of -1 adds nothing, so such a step is laid out as one loop. A delay of 0.2,
    // a duration of 0.5 and 3 loops give 0.7 + 0.5 * 2 = 1.7.
    if (LoopSettings.Enabled && LoopSettings.LoopCount > 1) total += Duration * float(LoopSettings.LoopCount - 1);
    if (Flow != FlowTypes::Independent) timing.Stride = std::max(timing.Stride, total);
    return total;
}
