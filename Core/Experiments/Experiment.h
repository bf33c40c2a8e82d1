#pragma once
#include "Experiments/ExperimentCondition.h"

#include <vector>

// An experiment whose condition the host decides.
struct Experiment {
    std::string Name;
    std::vector<ExperimentCondition> Conditions = {ExperimentCondition::Control, ExperimentCondition::Experiment};
    ExperimentCondition DefaultCondition = ExperimentCondition::Control;
};
