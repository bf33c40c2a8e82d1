#pragma once
#include "Records/Members.h"

#include <optional>
#include <string>
#include <vector>

// What the host must know to recognise speech.
struct SpeechRecognitionConfig {
    std::optional<std::string> Language;
    std::vector<std::string> ContextualStrings;

    static constexpr Wire WireNames[] = {{"Language", "", OmitAbsent}};
};
