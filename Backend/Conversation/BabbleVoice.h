#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// A character's speech, and when each of its words begins. Places in the text count UTF-16 units.
struct Speech {
    struct Word {
        std::string Token;
        int StartIndex = 0, EndIndex = 0;
        std::int64_t OffsetMs = 0;
    };
    std::string Mp3;
    std::vector<Word> Words;
};

// Speaks any text in a made-up babble: a syllable for each vowel, colored like it, in a pitch that belongs to the character.
class BabbleVoice {
public:
    explicit BabbleVoice(std::string_view character);
    Speech Say(std::string_view text) const;

private:
    double _pitch;
};
