/*
 * Defines the feature gates and reads and writes their switches in the preferences. A gate without
 * a stored value follows its default.
 */
#include "Foundation/FeatureGates.h"

#include "Storage/Preferences.h"

const FeatureGate KivoWorldFeatureGates::DifficultySurvey{"difficulty_survey", "Difficulty survey", true};

const std::vector<FeatureGate>& KivoWorldFeatureGates::All() {
    static const std::vector all{DifficultySurvey};
    return all;
}

bool FeatureGateManager::IsEnabled(const FeatureGate& gate) const {
    return _preferences.Get(gate.PrefKey()).Integer(gate.DefaultEnabled ? 1 : 0) == 1;
}

void FeatureGateManager::SetEnabled(const FeatureGate& gate, bool enabled) {
    // Removing the key lets a gate that is back at its default follow that default, even if it
    // changes later.
    if (enabled == gate.DefaultEnabled)
        _preferences.Remove(gate.PrefKey());
    else
        _preferences.Set(gate.PrefKey(), enabled ? 1 : 0);
}
