/*
 * Takes apart and puts together the short texts around dialogue: commands, tag lists, placeholders
 * and speaker prefixes. The functions keep no state between calls. SplitCommand works on
 * normalised UTF-16, while the others work on the bytes of UTF-8 and look for ASCII marks, which
 * can't occur inside a longer character. JoinCommand relies on SplitCommand to decide which words
 * need quotes, so the two have to change together.
 */
#include "Narrel/NarrelText.h"

#include <charconv>

#include <unicode/normalizer2.h>
#include <unicode/uchar.h>
#include <unicode/unistr.h>
#include <unicode/utf8.h>

namespace {

// The same letter may be written as one character or as a letter and its accent; compare and look up only the first form.
icu::UnicodeString Normalised(std::string_view text) {
    UErrorCode error = U_ZERO_ERROR;
    const auto raw = icu::UnicodeString::fromUTF8({text.data(), static_cast<std::int32_t>(text.size())});
    const auto normalised = icu::Normalizer2::getNFCInstance(error)->normalize(raw, error);
    // When ICU reports an error the text is used as it came, so a command is still split.
    return U_SUCCESS(error) ? normalised : raw;
}

std::size_t SkipSpaces(const std::string& text, std::size_t from) {
    while (from < text.size()) {
        auto next = from;
        // Broken UTF-8 gives a negative character, which is no white space, so skipping ends
        // there.
        if (!u_isUWhiteSpace(TakeCharacter(text, next))) break;
        from = next;
    }
    return from;
}

}  // namespace

int TakeCharacter(std::string_view text, std::size_t& place) {
    auto next = static_cast<std::int32_t>(place);
    int character = 0;
    // The macro reads a byte before it checks for the end, so `place` must be less than the size
    // of the text.
    U8_NEXT(text.data(), next, static_cast<std::int32_t>(text.size()), character);  // NOLINT(bugprone-inc-dec-in-conditions)
    place = static_cast<std::size_t>(next);
    return character;
}

std::vector<std::string> SplitCommand(std::string_view text) {
    const auto characters = Normalised(text);
    std::vector<std::string> words;
    icu::UnicodeString word;
    const auto endWord = [&] {
        word.toUTF8String(words.emplace_back());
        word.remove();
    };

    bool quoted = false;
    for (int i = 0; i < characters.length(); ++i) {
        const char16_t character = characters[i];
        if (quoted && character == u'"') {
            // A closing quote ends the word even when it is empty, so "" gives an empty word. An
            // opening quote doesn't end one: ab"c d" is the single word abc d.
            endWord();
            quoted = false;
        } else if (quoted) {
            const char16_t next = i + 1 < characters.length() ? characters[i + 1] : u'\0';
            // A backslash before another character is kept as it is, and outside quotes it has no
            // special meaning.
            if (character == u'\\' && (next == u'"' || next == u'\\')) ++i;
            word += characters[i];
        } else if (character == u'"') {
            quoted = true;
        } else if (!u_isUWhiteSpace(character)) {
            word += character;
        } else if (!word.isEmpty()) {
            endWord();
        }
    }
    // A quote that is still open at the end of the text closes there.
    if (quoted || !word.isEmpty()) endWord();
    return words;
}

std::string JoinCommand(const std::vector<std::string>& words) {
    std::string text;
    for (const auto& word : words) {
        if (!text.empty()) text += ' ';
        // A word goes without quotes only if splitting gives back exactly that word. An empty word
        // splits into nothing and one with a space into two, so both are quoted.
        const bool plain = word.find('"') == std::string::npos && SplitCommand(word) == std::vector{word};
        if (plain) {
            text += word;
            continue;
        }
        text += '"';
        for (const char character : word) {
            if (character == '"' || character == '\\') text += '\\';
            text += character;
        }
        text += '"';
    }
    return text;
}

std::vector<std::string> SplitTags(std::string_view text) {
    std::vector<std::string> tags;
    while (!text.empty()) {
        const auto end = std::min(text.find_first_of(", "), text.size());
        if (end > 0) tags.emplace_back(text.substr(0, end));
        // Passing over one separator at a time makes ", " yield an empty piece, which the check
        // above drops. The limit matters for the last tag, where there is no separator left to
        // remove.
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return tags;
}

std::string FillPlaceholders(const std::string& text, const std::vector<std::string>& values) {
    std::string filled;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char character = text[i];
        if (character != '{' && character != '}') {
            filled += character;
        } else if (i + 1 < text.size() && text[i + 1] == character) {
            filled += character;
            ++i;
        } else {
            const char* end = text.data() + text.size();
            std::size_t index = 0;
            const auto [after, error] = std::from_chars(text.data() + i + 1, end, index);
            // One bad placeholder gives back the whole original, not a half-filled text: "{0} of
            // {1}" with one value stays unchanged. The test against `end` must come before `after`
            // is read.
            if (character == '}' || error != std::errc() || after == end || *after != '}' || index >= values.size()) return text;
            filled += values[index];
            // Stops on the closing brace, which the loop then steps over. Inserted values aren't
            // scanned, so braces in them stay as they are.
            i = after - text.data();
        }
    }
    return filled;
}

NarrelSpeech SplitSpeaker(const std::string& text) {
    constexpr std::string_view letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz_0123456789";
    const auto length = std::min(text.find_first_not_of(letters), text.size());
    const auto colon = SkipSpaces(text, length);
    // The rule about digits keeps "10:30" whole: the word is "10", but it begins with a digit. A
    // name with a letter outside this ASCII set isn't taken for a speaker either.
    if (length == 0 || (text[0] >= '0' && text[0] <= '9') || colon == text.size() || text[colon] != ':') return {{}, text};
    return {text.substr(0, length), text.substr(SkipSpaces(text, colon + 1))};
}
