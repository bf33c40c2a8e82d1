#pragma once
#include "Records/Json.h"

// What the host says when it starts the world.
struct KivoWorldLaunch {
    std::string StartupId;
    std::string NetworkStatus = "online";

    // What the payload lacks keeps its default.
    static KivoWorldLaunch From(const Json& payload);
};
