/*
 * Finds the handler for a call by comparing its path with the patterns of the rows, newest first,
 * and fills the call's Arguments with the parts that stand at the placeholders. Amend wraps the
 * handler of a row that is already there, so it has to come after the Add that it is meant for.
 */
#include "Server/RouteTable.h"

#include <algorithm>
#include <optional>
#include <ranges>

namespace {

// The parts of the path that stand at the pattern's places, if the rest is the same.
std::optional<std::vector<std::string>> Match(std::string_view pattern, std::string_view path) {
    std::vector<std::string> arguments;
    const auto cut = [](std::string_view& text) {
        const auto end = text.find('/');
        const auto part = text.substr(0, end);
        text = end == text.npos ? std::string_view() : text.substr(end + 1);
        return part;
    };
    // Once a text is used up, cut gives empty parts, so without this count "/a" would match "/a/".
    if (std::ranges::count(pattern, '/') != std::ranges::count(path, '/')) return {};
    while (!pattern.empty() || !path.empty()) {
        const auto wanted = cut(pattern), found = cut(path);
        // The number in the braces isn't read: arguments come in the order of the path. An empty
        // part fills no placeholder, so "/voices/" doesn't match "/voices/{0}".
        if (wanted.starts_with('{') && !found.empty())
            arguments.emplace_back(found);
        else if (wanted != found)
            return {};
    }
    return arguments;
}

}  // namespace

void RouteTable::Add(std::string verb, std::string path, Caller by, Handler answer) {
    _rows.push_back({std::move(verb), std::move(path), by, std::move(answer)});
}

void RouteTable::Amend(const std::string& verb, const std::string& path, std::function<Json(Json, const BackendCall&)> amend) {
    for (Row& row : _rows) {
        if (row.Verb != verb || row.Path != path) continue;
        row.Answer = [original = std::move(row.Answer), amend](const BackendCall& call) {
            BackendAnswer answer = original(call);
            // An answer with another status passes unchanged, as its body needn't be JSON.
            if (answer.Status == 200) answer.Body = amend(Json::Parse(answer.Body), call).Print();
            return answer;
        };
    }
}

const RouteTable::Row* RouteTable::Find(BackendCall& call, bool& isPathKnown) const {
    isPathKnown = false;
    for (const Row& row : _rows | std::views::reverse) {
        auto arguments = Match(row.Path, call.Path);
        if (!arguments) continue;
        isPathKnown = true;
        if (row.Verb != call.Verb) continue;
        call.Arguments = std::move(*arguments);
        // Points into the vector, so it holds until the next Add.
        return &row;
    }
    return nullptr;
}
