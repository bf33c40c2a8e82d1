#pragma once
#include <string>
#include <vector>

// What the activities of this process take from the host, as far as they have been started.
struct ActivityMessageTypes {
    static void Add(const std::vector<std::string>& types);
    // Whether it isn't among those of its activity.
    static bool IsUnknown(const std::string& type);
};
