#pragma once
#include "Text/Trimmed.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Reads the character of a UTF-8 text that begins at `place`, and moves on to the next. Negative where the text is broken.
int TakeCharacter(std::string_view text, std::size_t& place);

// Splits a command at white space; double quotes keep a word with spaces together, and \" and \\ stand for themselves in them.
std::vector<std::string> SplitCommand(std::string_view text);

// The text that splits into these words again.
std::string JoinCommand(const std::vector<std::string>& words);

// Splits the value of a "tags" header at commas and spaces.
std::vector<std::string> SplitTags(std::string_view text);

// Fills "{0}", "{1}" … with the values; "{{" and "}}" are single braces. A text that can't be filled stays as it is.
std::string FillPlaceholders(const std::string& text, const std::vector<std::string>& values);

// "Bramwell: ¡Hola!" said by Bramwell. One word before a colon is a speaker; other texts have none.
struct NarrelSpeech {
    std::optional<std::string> Speaker;
    std::string Body;
};
NarrelSpeech SplitSpeaker(const std::string& text);
