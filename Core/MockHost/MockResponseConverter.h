#pragma once
#include "Bridge/BridgeHandshake.h"

#include <string_view>

struct MockResponseConverter {
    // The "Type" of a request, by name or number. What isn't a JSON object is logged and has none; an object without a valid type
    // throws JsonError.
    static BridgeRequestType ReadRequestType(std::string_view json);
};
