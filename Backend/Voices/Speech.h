#pragma once
#include "Voices/Reading.h"

#include <cstdint>
#include <string>
#include <vector>

// How a character sounds.
struct VoiceSettings {
    std::string Variant;  // one of espeak-ng's, such as "m3" or "f2"
    int Pitch = 50;       // 0 to 99
    int WordsPerMinute = 140;
    int Volume = 100;  // the variants differ, but the characters should be equally loud
};

// A spoken text, and when each of its words begins. Places in the text count UTF-16 units.
struct Speech {
    struct Word {
        std::string Token;
        int StartIndex = 0, EndIndex = 0;
        std::int64_t OffsetMs = 0;
    };
    std::string Mp3;
    std::vector<Word> Words;
};

// Speaks with espeak-ng, from any thread. Throws for a language that it has no voice for.
Speech Synthesize(const std::string& text, const std::string& language, const VoiceSettings& voice,
                  const Respellings& respellings = {});
