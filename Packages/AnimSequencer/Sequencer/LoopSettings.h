#pragma once
#include "AnimSequencer/Abstraction/ITween.h"

// How often a step, or a whole sequence, repeats.
struct LoopSettings {
    static constexpr int Endless = -1;

    bool Enabled = false;
    AnimLoopType LoopType = AnimLoopType::Restart;
    int LoopCount = 1;

    bool Repeats() const { return Enabled && (LoopCount == Endless || LoopCount > 1); }
};
