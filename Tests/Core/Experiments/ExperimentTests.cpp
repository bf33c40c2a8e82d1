/*
 * Checks that the service compares the host's condition with the experiment's default, and that
 * experiments, updates and records have the backend's JSON form. The mocked host answers
 * Experiment for one name in one context and an empty condition otherwise.
 */
#include "Core/MockHost/MockHost.h"
#include "Experiments/ExperimentRecord.h"
#include "Experiments/ExperimentService.h"
#include "Experiments/ExperimentTreatments.h"
#include "Records/Record.h"

#include <gtest/gtest.h>

namespace {

const Experiment BlueGems{"blue_gems"};  // made before main, as experiments usually are

struct ExperimentingHost final : DefaultMockResponder {
    ExperimentCondition GetExperimentCondition(const Experiment& experiment, const std::string& context) override {
        return experiment.Name == "blue_gems" && context == "shop" ? ExperimentCondition::Experiment : ExperimentCondition();
    }
};

}  // namespace

TEST(Experiments, ALearnerIsInOneWhoseConditionIsNotTheDefault) {
    MockHost<ExperimentingHost> host;
    ExperimentService service(*host.Bridge);
    EXPECT_TRUE(service.IsInExperiment(BlueGems, "shop"));
    EXPECT_FALSE(service.IsInExperiment({"blue_gems"}, "town"));  // the host doesn't know it, which counts as control
    // The host's answer counts as control, which differs from this default, so the learner is in.
    EXPECT_TRUE(service.IsInExperiment({"red_gems", {}, ExperimentCondition::Experiment}, ""));
    // With an empty default the answer is no, although the host says Experiment here.
    EXPECT_FALSE(service.IsInExperiment({"blue_gems", {}, {}}, "shop"));
}

TEST(Experiments, TravelAsTheBackendWritesThem) {
    EXPECT_EQ(WriteRecord(Experiment{"a"}, Dialect::Backend),
              R"({"name":"a","conditions":["control","experiment"],"defaultCondition":"control"})");
    // A value that can't be read as a condition gives the empty one and doesn't throw.
    EXPECT_EQ(FromJson<ExperimentCondition>(5, Dialect::Backend), ExperimentCondition());
    EXPECT_EQ(WriteRecord(ExperimentTreatmentUpdate{.Name = "a"}, Dialect::Backend),
              R"({"name":"a","contexts":[],"treated":true})");
    const auto record =
        ReadRecord<ExperimentRecord>(R"({"name":"a","condition":"control","contexts":["x","x"]})", Dialect::Backend);
    // Members missing from the input are written with their defaults, and the repeated context is
    // kept once.
    EXPECT_EQ(WriteRecord(record, Dialect::Backend),
              R"({"name":"a","eligible":false,"condition":"control","treated":false,"destiny":"control","contexts":["x"]})");
}
