#pragma once
#include "Records/Json.h"

#include <filesystem>
#include <string>
#include <vector>

// Compiles the answer to the content request from folders of plain files; docs/writing-a-day.md describes them.
//
//     DayBuilder day("Assets/Backend", {"EveryDay", "Days/01-Bread"});
//
// Each folder adds to those before it, and its scripts may use their words. Throws std::runtime_error for a file that can't be
// read, or JSON of the wrong shape.
class DayBuilder {
public:
    static constexpr const char* SharedFolder = "EveryDay";

    DayBuilder(const std::filesystem::path& data, const std::vector<std::string>& folders);

    // The folders below "Days", in the order in which they are played.
    static std::vector<std::string> FindDays(const std::filesystem::path& data);
    // The folders that make up a learner's day, counted from 1. After the last day the first comes again.
    static std::vector<std::string> FoldersOfDay(const std::filesystem::path& data, std::int64_t day);

    const Json& Content() const { return _content; }
    // "file:line: what is wrong". A day with problems shouldn't be played.
    const std::vector<std::string>& Problems() const { return _problems; }

private:
    Json _content;
    std::vector<std::string> _problems;
};
