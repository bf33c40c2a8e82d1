#pragma once
#include "Narrel/NarrelGlossary.h"
#include "Records/Record.h"
#include "World/JsonLines.h"

#include <filesystem>
#include <set>

// A JSON file that people write, as a record. What was wrong in it is missing in both forms.
template <class Record>
struct AuthoredFile {
    std::string Name;
    Json Document;  // absent for a text that isn't JSON
    Record Content;
    JsonLines Lines;

    // "Days/01-Bread/Day.json:12"
    std::string PlaceOf(std::string_view path) const { return Name + ":" + std::to_string(Lines.Of(path)); }
};

// Each item of a list with its path in the file: "shops[1]".
template <class T>
std::vector<std::pair<std::string, const T&>> WithPaths(const std::string& listPath, const std::vector<T>& items) {
    std::vector<std::pair<std::string, const T&>> placed;
    for (const T& item : items) placed.emplace_back(listPath + '[' + std::to_string(placed.size()) + ']', item);
    return placed;
}

// Reads the files that people write for the backend. A mistake in one is noted and the rest read without it, so that all are told
// at once. Paths count from the data folder, and name the files in messages.
class AuthoredFiles {
public:
    explicit AuthoredFiles(std::filesystem::path data) : _data(std::move(data)) {}

    std::vector<std::string> Problems;  // "file:line: what is wrong"

    // Throws std::runtime_error if the file can't be read.
    std::string Read(const std::filesystem::path& file) const;
    // At any depth, in the order of their names. Without an extension all files, but for hidden ones and an editor's copies.
    std::set<std::filesystem::path> Find(const std::filesystem::path& folder, std::string_view extension = "") const;

    NarrelGlossary ReadGlossary(const std::filesystem::path& file);
    template <class Record>
    AuthoredFile<Record> ReadRecord(const std::filesystem::path& file) {
        Json json = ReadJson(file);
        while (true) try {
                auto record = FromJson<Record>(json, Dialect::Authored);
                return {file, json, std::move(record), json.IsAbsent() ? JsonLines("null") : JsonLines(Read(file))};
            } catch (const JsonError& error) { json = WithoutMistake(file, json, error.what()); }
    }

private:
    Json ReadJson(const std::filesystem::path& file);
    Json WithoutMistake(const std::filesystem::path& file, const Json& json, std::string_view message);

    const std::filesystem::path _data;
};
