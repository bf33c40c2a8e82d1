#include "Foundation/FeatureGates.h"
#include "Storage/Folders.h"
#include "Storage/Preferences.h"

#include <gtest/gtest.h>

namespace {

TEST(FeatureGates, OnlyWhatDiffersFromTheDefaultIsKept) {
    const auto folder = std::filesystem::temp_directory_path() / ("feature-gates-" + std::to_string(::getpid()));
    Preferences preferences(Folders{.Data = folder, .Cache = folder});
    FeatureGateManager gates(preferences);
    const auto& gate = KivoWorldFeatureGates::DifficultySurvey;
    EXPECT_TRUE(gates.IsEnabled(gate));
    gates.SetEnabled(gate, false);
    EXPECT_EQ(preferences.Get("KivoWorld.FeatureGates.difficulty_survey"), Json(0));
    EXPECT_FALSE(gates.IsEnabled(gate));
    preferences.Set(gate.PrefKey(), 2);
    EXPECT_FALSE(gates.IsEnabled(gate));
    gates.SetEnabled(gate, true);
    EXPECT_TRUE(preferences.Get(gate.PrefKey()).IsAbsent());
    std::filesystem::remove_all(folder);
}

}  // namespace
