/*
 * Reads and writes experiment records through their general form.
 */
#include "Experiments/ExperimentRecord.h"

#include "Records/Record.h"

void JsonForm<ExperimentRecord>::Read(const Json& json, ExperimentRecord& record, const JsonPlace& place) {
    FormOf(record).Read(json, &record, place);
}

Json JsonForm<ExperimentRecord>::Write(const ExperimentRecord& record, Dialect dialect) {
    // A copy takes the filled-in Destiny, so the caller's record keeps it unset.
    ExperimentRecord written = record;
    if (!written.Destiny) written.Destiny = written.Condition;
    return FormOf(written).Write(&written, dialect);
}
