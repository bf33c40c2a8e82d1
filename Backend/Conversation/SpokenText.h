#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// What a learner said, as a patient listener takes it: letter case, accents and punctuation don't count, and a longer phrase may
// have a wrong letter.
class SpokenText {
public:
    // Where a phrase was heard. The lesser of two is the clearer one, or else the earlier.
    struct Mention {
        int WrongLetters = 0;
        std::size_t Word = 0;
        auto operator<=>(const Mention&) const = default;
    };

    explicit SpokenText(std::string_view text);

    std::optional<Mention> Find(std::string_view phrase) const;
    // Whether the phrase is among the words.
    bool Mentions(std::string_view phrase) const { return Find(phrase).has_value(); }
    // How many letters have to be changed, added or dropped for that.
    int DistanceTo(std::string_view phrase) const { return Nearest(SpokenText(phrase)).WrongLetters; }

private:
    Mention Nearest(const SpokenText& sought) const;
    std::u32string Joined(std::size_t first, std::size_t count) const;

    std::vector<std::u32string> _words;
};
