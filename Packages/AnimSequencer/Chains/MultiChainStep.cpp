/*
 * Spreads a skip over the steps that a group or parallel step holds. The settings are kept in the
 * run: TakeOverSkip stores those that a play starts with, Skip those that arrive during it, and
 * GetEffectiveTimeDelta reads them for the waits.
 */
#include "AnimSequencer/Chains/MultiChainStep.h"

void MultiChainStep::Validate() {
    for (const auto& step : Steps)
        if (step) step->Validate();
}

void MultiChainStep::TakeOverSkip(SkipOverride skipSettings, ChainRun& run) {
    // A skip that the run already has takes precedence over the one handed in.
    if (!run.ActiveSkipSettings) run.ActiveSkipSettings = skipSettings;
    run.IsSkipped |= run.ActiveSkipSettings.has_value();
}

void MultiChainStep::Skip(SkipOverride skipSettings) {
    if (!skipSettings && CanSkip()) skipSettings = OwnSkipSettings();
    // With settings the whole step is skipped; without them only the children that allow it are,
    // each by its own settings.
    if (skipSettings ? !BeginSkip(*skipSettings) : IsSkipped()) return;
    if (Run()) Run()->ActiveSkipSettings = skipSettings;
    for (const auto& step : ChainSteps(Steps)) {
        // A step that has finished may have left a motion under way.
        const bool isMoving = step && (step->CurrentStep() == PlaySteps::Playing || step->CurrentStep() == PlaySteps::Finished);
        if (isMoving && (skipSettings || step->CanSkip())) step->Skip(skipSettings);
    }
}

float MultiChainStep::GetEffectiveTimeDelta() const {
    const auto skip = ActiveSkipSettings();
    return GetTimeDelta() * (skip ? skip->SpeedFactor() : 1);
}
