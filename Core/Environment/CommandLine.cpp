/*
 * Turns command lines into options. Split cuts one text into words, Parse pairs words into keys
 * and values, and GetAllArguments parses the stored words on its first call and returns the same
 * map from then on.
 */
#include "Environment/CommandLine.h"

#include "Logging/Log.h"

#include <fmt/ranges.h>

std::vector<CommandLineArgument> CommandLineArgument::Parse(const std::vector<std::string>& arguments) {
    std::vector<CommandLineArgument> parsed;
    for (std::size_t i = 0; i < arguments.size(); ++i) {
        if (!arguments[i].starts_with('-')) continue;
        parsed.push_back({arguments[i].substr(1), {}});
        // The next word is used up as the value unless it starts with a dash: "-a -5" gives two
        // options, "a" and "5", both without a value.
        if (i + 1 < arguments.size() && !arguments[i + 1].starts_with('-')) parsed.back().Value = arguments[++i];
    }
    return parsed;
}

std::vector<std::string> CommandLineArgument::Split(std::string_view text) {
    std::vector<std::string> words;
    std::string word;
    bool isQuoted = false;
    const auto endWord = [&] {
        if (!word.empty()) words.push_back(std::move(word));
        // A moved-from string has unspecified content, so it is cleared before the next word.
        word.clear();
    };
    for (std::size_t i = 0; i < text.size(); ++i) {
        // Tested before the quote, so an escaped quote becomes part of the word.
        if (text[i] == '\\' && i + 1 < text.size())
            word += text[++i];
        else if (text[i] == '"')
            isQuoted = !isQuoted;
        else if (!isQuoted && std::string_view(" \t\r\n\v\f").contains(text[i]))
            endWord();
        else
            word += text[i];
    }
    endWord();
    return words;
}

const std::map<std::string, std::optional<std::string>>& CommandLine::GetAllArguments() {
    if (!_parsed) {
        Log::ApplicationController().Log(fmt::format("Command line arguments string: {}", fmt::join(_arguments, " ")));
        _parsed.emplace();
        for (auto& [key, value] : CommandLineArgument::Parse(_arguments)) (*_parsed)[key] = std::move(value);
    }
    return *_parsed;
}
