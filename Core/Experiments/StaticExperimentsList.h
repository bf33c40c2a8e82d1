#pragma once
#include <string>
#include <vector>

// The experiments whose records the learner's own record should carry.
struct StaticExperimentsList {
    inline static const std::vector<std::string> ExperimentNames = {};
};
