#pragma once
#include <map>
#include <string>
#include <vector>

// How to write words that the synthesizer would spell out or say wrongly. Their keys are in lower case, with no letter more than
// twice in a row.
using Respellings = std::map<std::string, std::string>;

// A text as the synthesizer is given it to read.
struct Reading {
    // A word of the original, or what stands between two of them.
    struct Part {
        std::string Text;
        int Begin, End;  // in UTF-16 units
        int FirstCodePoint, CodePointAfter;
        bool IsWord;
    };

    Reading(const std::string& original, const Respellings& respellings);

    // Where the part begins that a code point of the text belongs to, in code points of the original.
    int PlaceOf(int codePoint) const;

    std::vector<Part> Parts;
    std::string Text;

private:
    std::vector<int> _places;
};
