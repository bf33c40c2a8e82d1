#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// An option of the command line: -name value, or -name alone, which has no value.
struct CommandLineArgument {
    std::string Key;
    std::optional<std::string> Value;
    bool operator==(const CommandLineArgument&) const = default;

    static std::vector<CommandLineArgument> Parse(const std::vector<std::string>& arguments);
    // Words as a shell would split them: double quotes keep blanks, a backslash takes the next character as it is.
    static std::vector<std::string> Split(std::string_view text);
};

// What the program was started with, given by whoever embeds the module.
class CommandLine {
public:
    explicit CommandLine(std::vector<std::string> arguments) : _arguments(std::move(arguments)) {}

    // Of two options with one name the later counts.
    const std::map<std::string, std::optional<std::string>>& GetAllArguments();

private:
    std::vector<std::string> _arguments;
    std::optional<std::map<std::string, std::optional<std::string>>> _parsed;
};
