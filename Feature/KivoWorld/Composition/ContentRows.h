#pragma once
#include "Network/KivoWorldNetwork.h"

class Scope;

// How the host started the world.
struct WorldLaunch {
    std::string StartupId;
    std::string NetworkStatus = "online";
    KivoWorldNetwork::ReportFailure ReportFailure;
    bool ForceLocalContent = false;
};

// The learner's state and the day's content, as rows of the world's scope. They need the application's web client, credentials,
// metadata and service map.
void AddPlayerStateAndContent(Scope& scope, const WorldLaunch& launch);
