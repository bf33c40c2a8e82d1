#pragma once
#include "Records/OrderedMap.h"

#include <string>

// What developers set in the host app.
struct NativeToEngioDebugConfig {
    OrderedMap<std::string, std::string> ServiceMapping;  // service id to target
};
