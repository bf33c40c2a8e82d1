/*
 * Puts the questions about experiments behind an interface, so that callers needn't know of the
 * bridge that the implementation uses.
 */
#pragma once
#include "Experiments/Experiment.h"

// A declaration is enough for a reference member and spares includers the bridge's header.
class EngioBridge;

// Tells in which condition of an experiment the learner is. The host decides.
struct IExperimentService {
    // Virtual, so that deleting through the interface runs the implementation's destructor.
    virtual ~IExperimentService() = default;
    virtual ExperimentCondition GetExperimentCondition(const Experiment& experiment, const std::string& context) = 0;
    virtual ExperimentCondition GetExperimentConditionAndTreat(const Experiment& experiment, const std::string& context) = 0;
    virtual bool IsInExperiment(const Experiment& experiment, const std::string& context) = 0;
};

class ExperimentService final : public IExperimentService {
public:
    explicit ExperimentService(EngioBridge& bridge) : _bridge(bridge) {}

    ExperimentCondition GetExperimentCondition(const Experiment& experiment, const std::string& context) override;
    ExperimentCondition GetExperimentConditionAndTreat(const Experiment& experiment, const std::string& context) override;
    bool IsInExperiment(const Experiment& experiment, const std::string& context) override;

private:
    // Not owned; it must outlive the service.
    EngioBridge& _bridge;
};
