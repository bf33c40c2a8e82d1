#pragma once
#include <string>

enum class Availability {
    Online,
    Offline,      // hangs up without an answer
    Mute,         // does what it is asked, but hangs up before the answer
    Maintenance,  // answers 503 to everything
};

// How the backend misbehaves, so that failures can be played and tested.
struct BackendMood {
    Availability Is = Availability::Online;
    double DelaySeconds = 0;  // before each answer
    int Status = 0;           // answered instead of what the route says
    std::string Path = {};    // only to paths that begin so
    int Times = 0;            // this often, then all is well again; 0: until told otherwise
};
