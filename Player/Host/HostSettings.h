#pragma once
#include <cstdint>
#include <string>

// What can be set for the desktop host, in Assets/Settings/Host.json.
struct HostSettings {
    std::string Backend;         // its origin, such as "https://api.example.com"; empty: one in this process
    std::int64_t LearnerId = 0;  // 0 or without a token: the local backend's own learner
    std::string LearnerToken;
};
