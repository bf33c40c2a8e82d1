/*
 * Walks a JSON text once and records the line of each value under its lower-case path, which Of
 * then looks up. ReadValue recurses through the containers, and Peek alone moves the line count.
 */
#include "World/JsonLines.h"

#include "Records/TextCase.h"

#include <algorithm>

#include <fmt/format.h>

namespace {

// Without its quotes; escapes stay as they are written.
std::string_view TakeQuoted(std::string_view& text) {
    // A backslash skips two characters, so an escaped quote doesn't end the string. Nothing checks
    // for the end of the text, hence the need for valid JSON.
    std::size_t end = 1;
    while (text[end] != '"') end += text[end] == '\\' ? 2 : 1;
    const auto quoted = text.substr(1, end - 1);
    text.remove_prefix(end + 1);
    return quoted;
}

}  // namespace

JsonLines::JsonLines(std::string_view text) {
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
    ReadValue(text, "");
}

int JsonLines::Of(std::string_view path) const {
    if (const auto found = _lines.find(LowerCase(path)); found != _lines.end()) return found->second;
    // "quests[2].npc" falls back to "quests[2]", "quests" and finally "", which the constructor
    // has recorded, so the recursion ends.
    const auto last = path.find_last_of(".[");
    return Of(path.substr(0, last == path.npos ? 0 : last));
}

void JsonLines::ReadValue(std::string_view& text, const std::string& path) {
    const char first = Peek(text);
    // Must follow Peek, which counts the line breaks before the value.
    _lines[path] = _line;
    if (first == '"') return void(TakeQuoted(text));
    if (first != '[' && first != '{') return text.remove_prefix(std::min(text.find_first_of(",]}\n"), text.size()));

    text.remove_prefix(1);
    for (int index = 0; Peek(text) != ']' && Peek(text) != '}'; ++index) {
        if (first == '[')
            ReadValue(text, fmt::format("{}[{}]", path, index));
        else
            ReadValue(text, (path.empty() ? "" : path + ".") + LowerCase(TakeQuoted(text)));
    }
    text.remove_prefix(1);
}

// The first character after blanks and separators.
char JsonLines::Peek(std::string_view& text) {
    const auto skipped = text.substr(0, text.find_first_not_of(" \t\r\n,:"));
    _line += int(std::ranges::count(skipped, '\n'));
    text.remove_prefix(skipped.size());
    return text.front();
}
