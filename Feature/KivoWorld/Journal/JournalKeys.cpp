/*
 * Checks journal keys and converts between a component's details and its full keys. With namespace
 * "$bag" and suffix "_n", For("hat") gives "$bag__hat_n", and TryParse captures "hat" from it
 * again.
 */
#include "Journal/JournalKeys.h"

#include "Journal/JournalValue.h"

bool JournalKeyValidator::IsValid(std::string_view key, std::string& error) {
    error.clear();
    if (key.empty())
        error = "key is null or empty";
    else if (!key.starts_with(JournalConstants::KeyPrefix))
        error = "key must start with '$': " + std::string(key);
    else if (key.starts_with("$$"))
        error = "key must start with exactly one '$': " + std::string(key);
    return error.empty();
}

std::string JournalKeyTemplate::For(std::string_view detail) const {
    if (!_hasDetail) return _namespace;
    return (_namespace + std::string(Delimiter)).append(detail) + _suffix;
}

bool JournalKeyTemplate::TryParse(std::string_view key, std::optional<std::string>& capture) const {
    capture.reset();
    if (!_hasDetail) return !key.empty() && key == _namespace;
    if (!key.starts_with(_namespace)) return false;
    key.remove_prefix(_namespace.size());
    // The suffix is sought only after the delimiter, so the two can't share characters and the
    // length computed next can't drop below zero.
    if (!key.starts_with(Delimiter) || !key.substr(Delimiter.size()).ends_with(_suffix)) return false;
    const auto detail = key.substr(Delimiter.size(), key.size() - Delimiter.size() - _suffix.size());
    // For with an empty detail gives a key that is refused here.
    if (detail.empty()) return false;
    capture = std::string(detail);
    return true;
}

bool JournalKeyTemplate::Matches(std::string_view key) const {
    std::optional<std::string> capture;
    return TryParse(key, capture);
}
