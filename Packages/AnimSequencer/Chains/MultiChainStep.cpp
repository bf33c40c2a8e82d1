#include "AnimSequencer/Chains/MultiChainStep.h"

void MultiChainStep::Validate() {
    for (const auto& step : Steps)
        if (step) step->Validate();
}

void MultiChainStep::BeginPlay(SkipOverride skipSettings) {
    IsActive = true;
    if (!_activeSkipSettings) _activeSkipSettings = skipSettings;
    IsSkipped |= _activeSkipSettings.has_value();
}

void MultiChainStep::Skip(SkipOverride skipSettings) {
    if (IsSkipped) return;
    _activeSkipSettings = !skipSettings && CanSkip() ? OwnSkipSettings() : skipSettings;
    for (const auto& step : ChainSteps(Steps))
        if (step && step->CurrentStep() == PlaySteps::Playing && (_activeSkipSettings || step->CanSkip()))
            step->Skip(_activeSkipSettings);
    IsSkipped = _activeSkipSettings.has_value();
}

float MultiChainStep::GetEffectiveTimeDelta() const {
    return GetTimeDelta() * (_activeSkipSettings ? _activeSkipSettings->SpeedFactor() : 1);
}
