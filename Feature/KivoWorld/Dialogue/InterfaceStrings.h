#pragma once
#include "Dialogue/NarrelProjectRegistry.h"

class Assets;

// The interface's own texts: a dialogue project that comes with the world instead of the day. Throws AssetError for a script with
// mistakes.
struct InterfaceStrings {
    static NarrelProjectRef Load(const Assets& assets, const std::string& path = "World/InterfaceStrings.narrel");
};
