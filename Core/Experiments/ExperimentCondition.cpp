#include "Experiments/ExperimentCondition.h"

const ExperimentCondition ExperimentCondition::Control{"control"};
const ExperimentCondition ExperimentCondition::Experiment{"experiment"};

void JsonForm<ExperimentCondition>::Read(const Json& json, ExperimentCondition& condition, const JsonPlace&) {
    condition.Value = json.IsText() ? std::optional(json.Text()) : std::nullopt;
}

Json JsonForm<ExperimentCondition>::Write(const ExperimentCondition& condition, Dialect) {
    return condition.Value ? Json(*condition.Value) : Json();
}
