/*
 * Maps a condition to a bare JSON text; anything else than text is read as no value.
 */
#include "Experiments/ExperimentCondition.h"

void JsonForm<ExperimentCondition>::Read(const Json& json, ExperimentCondition& condition, const JsonPlace&) {
    condition.Value = json.IsText() ? std::optional(json.Text()) : std::nullopt;
}

Json JsonForm<ExperimentCondition>::Write(const ExperimentCondition& condition, Dialect) {
    return condition.Value ? Json(*condition.Value) : Json();
}
