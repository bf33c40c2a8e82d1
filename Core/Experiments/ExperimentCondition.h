#pragma once
#include "Records/JsonForm.h"

#include <optional>

// In which group of an experiment a learner is. Travels as its value alone; an absent one has none.
struct ExperimentCondition {
    std::optional<std::string> Value;

    static const ExperimentCondition Control;
    static const ExperimentCondition Experiment;
    bool operator==(const ExperimentCondition&) const = default;
};

// Inline, so that they are initialised before any experiment that another file defines at namespace scope.
inline const ExperimentCondition ExperimentCondition::Control{"control"};
inline const ExperimentCondition ExperimentCondition::Experiment{"experiment"};

template <>
struct JsonForm<ExperimentCondition> {
    static void Read(const Json& json, ExperimentCondition& condition, const JsonPlace& place);
    static Json Write(const ExperimentCondition& condition, Dialect dialect);
};
