/*
 * Carries out creating, preparing and resetting as guarded passes over a list of steps, and holds
 * two helpers for switching objects and rejecting unknown modes.
 */
#include "AnimSequencer/Chains/ChainRules.h"

#include "Tasks/Guarded.h"

#include <ranges>

namespace {

// Works on a copy, since a listener may change the list.
void EachStep(ChainSteps steps, auto visit) {
    for (const auto& entry : steps)
        if (entry) {
            BaseChainStep& step = *entry;
            Guarded([&] { visit(step); }, "The step", typeid(step));
        }
}

}  // namespace

void CreateSteps(const ChainSteps& steps) {
    EachStep(steps, [](BaseChainStep& step) { step.Create(); });
}

void PrepareSteps(const ChainSteps& steps, const ChainRun* run) {
    EachStep({steps.rbegin(), steps.rend()}, [run](BaseChainStep& step) {
        // The new part has to be in place before Prepare() and the listeners of OnPrepared ask for
        // it. Without a run, the step keeps what it has.
        if (run) step.BeginRun(run->NewPart());
        step.Prepare();
        step.OnPrepared.Raise();
    });
}

void ResetSteps(const ChainSteps& steps) {
    EachStep(steps, [](BaseChainStep& step) { step.Reset(); });
}

void SetAllActive(const std::vector<Ref<SceneObject>>& objects, bool active) {
    // Copied because switching an object can run code that changes the list.
    for (const auto& object : std::vector(objects))
        if (object) object->SetActive(active);
}

void ThrowModeNotImplemented(std::string_view field, int value) {
    throw std::logic_error(std::string(field) + " not implemented: " + std::to_string(value));
}
