// How the backend is told that a learner has met an experiment, and what it answers.
#pragma once
#include "Experiments/ExperimentRecord.h"

#include <vector>

struct ExperimentTreatmentUpdate {
    std::string Name;
    std::set<std::string> Contexts;
    bool Treated = true;
};

struct BatchTreatmentResponse {
    std::vector<ExperimentRecord> Experiments;
};
