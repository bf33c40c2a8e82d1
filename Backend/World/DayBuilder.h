#pragma once
#include "Records/Json.h"

#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <vector>

// Compiles the answer to the content request from folders of plain files; docs/writing-a-day.md describes them.
//
//     DayBuilder day("Assets/Backend", {"EveryDay", "Days/01-Bread"});
//
// Each folder adds to those before it, and its scripts may use their words. Throws std::runtime_error for a folder or a file that
// is missing. All other mistakes are Problems().
class DayBuilder {
public:
    static constexpr const char* SharedFolder = "EveryDay";
    static constexpr const char* TutorialFolder = "Tutorial";  // stands in for the day until the tutorial is complete

    // The Relay and Bulletin quests of `otherDays` are compiled too, as distractors.
    DayBuilder(const std::filesystem::path& data, const std::vector<std::string>& folders,
               const std::vector<std::string>& otherDays = {});
    // A learner's day, counted from 1, with the distractors that all other days lend it.
    static DayBuilder ForDay(const std::filesystem::path& data, std::int64_t day);

    // The folders below "Days", in the order in which they are played.
    static std::vector<std::string> FindDays(const std::filesystem::path& data);
    // The folders that make up a learner's day, counted from 1. After the last day the first comes again.
    static std::vector<std::string> FoldersOfDay(const std::filesystem::path& data, std::int64_t day);
    // Only what the JSON files say, which takes no compiling. A folder that doesn't exist adds nothing.
    static Json ReadOutline(const std::filesystem::path& data, const std::vector<std::string>& folders);

    const Json& Content() const { return _content; }
    // "file:line: what is wrong". A day with problems shouldn't be played.
    const std::vector<std::string>& Problems() const { return _problems; }
    void ThrowProblems() const;  // all in one std::runtime_error, if there are any
    // The characters that the "npc" headers of a quest's script name, in lower case.
    std::set<std::string> CastOfQuest(const std::string& questKey) const;

private:
    Json _content;
    std::map<std::string, std::set<std::string>> _casts;  // by program
    std::vector<std::string> _problems;
};
