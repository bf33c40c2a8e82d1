#pragma once
#include "Dialogue/NarrelProjectRegistry.h"

class Assets;

// The interface's own texts: a dialogue project that comes with the world instead of the day. A script beside it, such as
// "InterfaceStrings.fr.narrel", gives the same lines for learners who speak that language; lines that it lacks stay as they are.
struct InterfaceStrings {
    // Throws AssetError for a script with mistakes.
    static NarrelProjectRef Load(const Assets& assets, const std::string& path = "World/InterfaceStrings.narrel");
};
