// What chains, their steps and their waiters have in common.
#pragma once
#include "AnimSequencer/Chains/BaseChainStep.h"

// Empty entries are passed over everywhere.
using ChainSteps = std::vector<Ref<BaseChainStep>>;

void CreateSteps(const ChainSteps& steps);
// From the last to the first, so that a target of several steps ends up as the first one needs it.
void PrepareSteps(const ChainSteps& steps);
void ResetSteps(const ChainSteps& steps);
void SetAllActive(const std::vector<Ref<SceneObject>>& objects, bool active);

// Whether the mouse button or the first finger went down in this frame.
bool WasPrimaryPointerPressed(const Component& asker);
[[noreturn]] void ThrowModeNotImplemented(std::string_view field, int value);
