#pragma once
#include "Records/JsonForm.h"

#include <optional>
#include <set>

// The backend's state of one experiment for the learner.
struct ExperimentRecord {
    std::string Name;
    bool Eligible = false;
    std::string Condition;
    bool Treated = false;
    std::optional<std::string> Destiny;  // as the condition while none was set
    std::set<std::string> Contexts;
};

template <>
struct JsonForm<ExperimentRecord> {
    static void Read(const Json& json, ExperimentRecord& record, const JsonPlace& place);
    static Json Write(const ExperimentRecord& record, Dialect dialect);
};
