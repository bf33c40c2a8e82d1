/*
 * Answers questions about experiments by asking the host through the bridge each time, keeping no
 * answers.
 */
#include "Experiments/ExperimentService.h"

#include "Bridge/EngioBridge.h"

ExperimentCondition ExperimentService::GetExperimentCondition(const Experiment& experiment, const std::string& context) {
    return _bridge.Native().GetExperimentCondition(experiment, context);
}

// Asking is all that the host needs to count the learner as treated.
ExperimentCondition ExperimentService::GetExperimentConditionAndTreat(const Experiment& experiment, const std::string& context) {
    return GetExperimentCondition(experiment, context);
}

bool ExperimentService::IsInExperiment(const Experiment& experiment, const std::string& context) {
    // Without a default there is nothing to compare with, so the host isn't asked.
    if (!experiment.DefaultCondition.Value) return false;
    const auto condition = GetExperimentCondition(experiment, context);
    // With the default "control", "experiment" gives true, "control" or no value false.
    return condition.Value && condition != experiment.DefaultCondition;
}
