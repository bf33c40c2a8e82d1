#pragma once
#include "Web/WebHeaders.h"

#include <optional>
#include <string>

// One HTTP request, ready to be sent.
struct WebRequest {
    std::string Verb = "GET";
    std::string Url = {};
    WebHeaders Headers = {};
    std::optional<std::string> Body = {};
    int TimeoutSeconds = 0;  // 0: as long as it takes
};
