#pragma once
#include <map>
#include <string>
#include <string_view>

// Knows on which line each value of a JSON text begins, for messages to whoever wrote it.
class JsonLines {
public:
    // The text must be valid JSON.
    explicit JsonLines(std::string_view text);

    // A path reads "quests[2].npc", in any case. A value that was left out has the line of the nearest one around it.
    int Of(std::string_view path) const;

private:
    void ReadValue(std::string_view& text, const std::string& path);
    char Peek(std::string_view& text);

    std::map<std::string, int> _lines;
    int _line = 1;
};
