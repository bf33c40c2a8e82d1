#pragma once
#include "AnimSequencer/Sequencer/AnimSequencerStep.h"

// A list of steps that editing tools keep for use in several sequencers.
template <std::derived_from<AnimSequencerStep> T>
struct AnimStore {
    std::vector<T> Steps;
};

using FlowMotionStore = AnimStore<FlowMotionStep>;
