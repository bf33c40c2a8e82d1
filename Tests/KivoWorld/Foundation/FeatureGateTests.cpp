/*
 * Checks that a gate is stored only while it differs from its default: this one is on by default,
 * so off is kept as 0 and on removes the entry.
 */
#include "Foundation/FeatureGates.h"
#include "Storage/Folders.h"
#include "Storage/Preferences.h"
#include "Support/TemporaryFolder.h"

#include <gtest/gtest.h>

namespace {

TEST(FeatureGates, OnlyWhatDiffersFromTheDefaultIsKept) {
    const TemporaryFolder files;
    Preferences preferences(Folders{.Data = files.Path, .Cache = files.Path});
    FeatureGateManager gates(preferences);
    const auto& gate = KivoWorldFeatureGates::DifficultySurvey;
    EXPECT_TRUE(gates.IsEnabled(gate));
    gates.SetEnabled(gate, false);
    EXPECT_EQ(preferences.Get("KivoWorld.FeatureGates.difficulty_survey"), Json(0));
    EXPECT_FALSE(gates.IsEnabled(gate));
    // A stored number other than 0 or 1 does not switch the gate on.
    preferences.Set(gate.PrefKey(), 2);
    EXPECT_FALSE(gates.IsEnabled(gate));
    gates.SetEnabled(gate, true);
    EXPECT_TRUE(preferences.Get(gate.PrefKey()).IsAbsent());
}

}  // namespace
