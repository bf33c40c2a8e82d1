#pragma once
#include "Dialogue/IDialogueFunctionSet.h"

#include <vector>

struct DialogueFunctionRegistrar {
    // Offers the world's functions to a dialogue machine. A name that it knows already keeps its function.
    static void RegisterAll(const std::vector<IDialogueFunctionSet*>& sets, NarrelFunctions& library) {
        for (auto* set : sets) set->AddTo(library);
    }
};
