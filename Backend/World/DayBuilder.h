#pragma once
#include "Records/Json.h"

#include <filesystem>
#include <string>
#include <vector>

// One day of the world, written as plain files in one folder:
//     Day.json               the answer to the content request, but for what the scripts give
//     Words.txt              the translations of all words, one "word = translation" a line
//     Platform/*.narrel      the dialogue that is always there
//     Flashcards/*.narrel    the welcome and the flashcards
//     Quests/<key>.narrel    one project each; the same in Onboarding, Shops, TvDistractors and BulletinDistractors
class DayBuilder {
public:
    explicit DayBuilder(const std::filesystem::path& folder);

    const Json& Content() const { return _content; }
    // "file:line: what is wrong". A day with problems shouldn't be played.
    const std::vector<std::string>& Problems() const { return _problems; }

private:
    Json _content;
    std::vector<std::string> _problems;
};
