#pragma once
#include "Records/Json.h"
#include "Records/OrderedMap.h"

#include <optional>

// What the backend needs to know of the learner and the app to choose a day.
struct ContentServerRequest {
    std::string LearningLanguageId;
    std::string FromLanguageId;
    std::optional<std::string> SessionId;
    OrderedMap<std::string, Json> Journal;
    std::vector<std::string> UnlockedNpcKeys;
    std::optional<std::vector<std::string>> AvailableContentIds;
    std::vector<std::string> TextureFormats;  // the best first
};
