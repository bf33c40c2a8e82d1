#include "Logging/MaskSecrets.h"

#include "Records/TextCase.h"

#include <algorithm>

namespace {

constexpr std::string_view secrets[] = {"token", "jwt", "password", "authorization"};
constexpr std::string_view space = " \t\r\n";

// Also accessToken and refresh_token.
bool IsSecret(std::string_view name) {
    return std::ranges::any_of(secrets, [&](std::string_view secret) {
        return name.size() >= secret.size() && EqualAnyCase(secret, name.substr(name.size() - secret.size()));
    });
}

bool IsOfAName(char c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_' || c == '-';
}

// Where the text that begins here begins, behind its quote; the same place if none does.
std::size_t BeginOfText(std::string_view json, std::size_t at) {
    const auto quote = std::min(json.find_first_not_of('\\', at), json.size());
    return quote < json.size() && (json[quote] == '"' || json[quote] == '\'') ? quote + 1 : at;
}

// The quotes of a text within texts have 1, 3, 7… backslashes before them. More of them belong to the text, and come doubled.
std::size_t EndOfText(std::string_view json, std::size_t begin, std::size_t quoteLength) {
    const char quote = json[begin - 1];
    for (std::size_t at = begin, backslashes = 0; at < json.size(); ++at) {
        if (json[at] == quote && backslashes % (2 * quoteLength) == quoteLength - 1) return at + 1 - quoteLength;
        backslashes = json[at] == '\\' ? backslashes + 1 : 0;
    }
    return json.size();
}

// Of a list or an object: behind the bracket that closes it.
std::size_t EndOfBrackets(std::string_view json, std::size_t at) {
    for (int depth = 0; at < json.size(); ++at) {
        if (const auto text = BeginOfText(json, at); text > at)
            at = EndOfText(json, text, text - at) + (text - at) - 1;
        else if (json[at] == '\\')
            at = std::min(json.find_first_not_of('\\', at), json.size()) - 1;  // all of them, which were just looked through
        else if (json[at] == '{' || json[at] == '[')
            ++depth;
        else if ((json[at] == '}' || json[at] == ']') && --depth == 0)
            return at + 1;
    }
    return json.size();
}

}  // namespace

std::string MaskSecrets(std::string_view json) {
    std::string masked;
    std::size_t copied = 0;
    for (std::size_t colon = json.find(':'); colon != json.npos; colon = json.find(':', std::max(colon + 1, copied))) {
        auto nameEnd = json.substr(0, colon).find_last_not_of(" \t\r\n\\\"'") + 1;
        auto nameBegin = nameEnd;
        while (nameBegin > copied && IsOfAName(json[nameBegin - 1])) --nameBegin;
        const auto name = json.substr(nameBegin, nameEnd - nameBegin);
        if (!IsSecret(name)) continue;

        const auto value = json.find_first_not_of(space, colon + 1);
        if (value == json.npos) break;
        const auto begin = BeginOfText(json, value);
        std::size_t end;
        if (begin > value)
            end = EndOfText(json, begin, begin - value);
        else if (json[value] == '{' || json[value] == '[')
            end = EndOfBrackets(json, value);
        else
            end = std::min(json.find_first_of(",}]\r\n", value), json.size());
        masked.append(json.substr(copied, begin - copied)).append("***");
        copied = end;
    }
    return masked.append(json.substr(copied));
}
