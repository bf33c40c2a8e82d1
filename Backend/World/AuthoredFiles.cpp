/*
 * Reads JSON and word lists from the data folder and gathers mistakes in Problems instead of
 * stopping at the first. ReadRecord drives the JSON side: ReadJson parses, and whenever the
 * conversion to a record fails, WithoutMistake notes the place and takes the wrong value out,
 * until the conversion succeeds. A file that can't be read isn't such a mistake: Read throws.
 */
#include "World/AuthoredFiles.h"

#include "Narrel/NarrelExpression.h"
#include "Narrel/NarrelText.h"
#include "Records/TextCase.h"
#include "Storage/Files.h"

#include <algorithm>
#include <charconv>
#include <sstream>

#include <fmt/format.h>

namespace {

namespace fs = std::filesystem;

// Names such as ".hidden" and "Day.json~".
bool IsStray(const fs::path& file) {
    const auto name = file.filename().string();
    return name.starts_with('.') || name.ends_with('~');
}

// Without the member that "shops[1].npc" names, or without the list that a path ending with "[1]" is about.
Json Without(const Json& json, std::string_view path) {
    // The path begins with the index here: "[1].npc" gives index 1 and goes on with ".npc". The
    // item is replaced and not removed, so the indexes in later messages still count as in the
    // file.
    if (json.IsList()) {
        auto items = json.Items();
        std::size_t index = 0;
        const auto close = path.find(']');
        std::from_chars(path.data() + 1, path.data() + close, index);
        items.at(index) = Without(items.at(index), path.substr(close + 1));
        return items;
    }
    if (path.starts_with('.')) path.remove_prefix(1);
    const auto end = std::min(path.find_first_of(".["), path.size());
    // Names are compared in any letter case, so a member is found even if the message writes it
    // differently.
    const auto isNamed = [name = path.substr(0, end)](const JsonMember& member) { return EqualAnyCase(member.Name, name); };
    auto members = json.Members();
    const auto member = std::ranges::find_if(members, isNamed);
    // Without such a member the whole value is given up.
    if (member == members.end()) return {};
    // With no further name in the path, the member goes as a whole: "shops[1]" takes out all of
    // shops, while "shops[1].npc" goes down into the item.
    if (path.find('.', end) == path.npos)
        members.erase(member);
    else
        member->Value = Without(member->Value, path.substr(end));
    return members;
}

}  // namespace

std::string AuthoredFiles::Read(const fs::path& file) const {
    auto text = ReadFile(_data / file);
    if (!text) throw std::runtime_error("Cannot read " + (_data / file).string());
    return std::move(*text);
}

std::set<fs::path> AuthoredFiles::Find(const fs::path& folder, std::string_view extension) const {
    std::set<fs::path> files;
    // A folder that isn't there counts as empty.
    if (!fs::is_directory(_data / folder)) return files;
    for (const auto& entry : fs::recursive_directory_iterator(_data / folder))
        if (entry.is_regular_file() && !IsStray(entry.path()) && (extension.empty() || entry.path().extension() == extension))
            files.insert(folder / entry.path().lexically_relative(_data / folder));
    return files;
}

Json AuthoredFiles::ReadJson(const fs::path& file) {
    try {
        return Json::Parse(Read(file));
    } catch (const JsonError& error) {  // "line 3, column 1: expected a value"
        constexpr std::string_view line = "line ";
        const std::string_view message = error.what();
        const auto comma = message.find(',');
        // The message above becomes "Day.json:3: column 1: expected a value".
        Problems.push_back(
            fmt::format("{}:{}:{}", file.string(), message.substr(line.size(), comma - line.size()), message.substr(comma + 1)));
        // Absent, which ReadRecord takes as a document without any members to place.
        return {};
    }
}

// The message begins with the path of the value that is wrong, unless that is the whole document.
Json AuthoredFiles::WithoutMistake(const fs::path& file, const Json& json, std::string_view message) {
    const auto colon = message.find(": ");
    const auto path = colon == message.npos ? std::string_view() : message.substr(0, colon);
    // The line is sought in the file as it was written, not in the JSON that earlier mistakes were
    // cut out of.
    Problems.push_back(fmt::format("{}:{}: {}", file.string(), JsonLines(Read(file)).Of(path), message));
    return path.empty() ? Json() : Without(json, path);
}

NarrelGlossary AuthoredFiles::ReadGlossary(const fs::path& file) {
    NarrelGlossary glossary;
    std::istringstream lines(Read(file));
    std::string line;
    // Skipped lines count too, so that the number is that of the file.
    for (int number = 1; std::getline(lines, line); ++number) {
        if (Trimmed(line).empty() || line.starts_with("//")) continue;
        // Caught for each line, so the good lines after a bad one still get in.
        try {
            glossary.Add(line);
        } catch (const NarrelScriptError& error) {
            Problems.push_back(fmt::format("{}:{}: {}", file.string(), number, error.what()));
        }
    }
    return glossary;
}
