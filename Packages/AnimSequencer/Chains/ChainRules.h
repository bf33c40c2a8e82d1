// What chains and the steps that hold others have in common.
#pragma once
#include "AnimSequencer/Chains/ChainRun.h"

// Empty entries are passed over everywhere. What fails in one step is reported, and the others go on.
using ChainSteps = std::vector<Ref<BaseChainStep>>;

void CreateSteps(const ChainSteps& steps);
// From the last to the first, so that a target of several steps ends up as the first one needs it.
// Each begins a part of the given run, if there is one.
void PrepareSteps(const ChainSteps& steps, const ChainRun* run);
void ResetSteps(const ChainSteps& steps);
void SetAllActive(const std::vector<Ref<SceneObject>>& objects, bool active);

[[noreturn]] void ThrowModeNotImplemented(std::string_view field, int value);
