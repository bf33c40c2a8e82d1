#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// What a learner said, as a patient listener takes it: letter case, accents and punctuation don't count, and a longer phrase may
// have a wrong letter.
class SpokenText {
public:
    explicit SpokenText(std::string_view text);

    // Whether the phrase is among the words.
    bool Mentions(std::string_view phrase) const;
    // How many letters have to be changed, added or dropped for that.
    int DistanceTo(std::string_view phrase) const;

private:
    std::u32string Joined(std::size_t first, std::size_t count) const;

    std::vector<std::u32string> _words;
};
