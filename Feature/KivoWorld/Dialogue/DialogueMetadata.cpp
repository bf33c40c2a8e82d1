/*
 * Answers questions about tags and headers, comparing names exactly.
 */
#include "Dialogue/DialogueMetadata.h"

#include "Narrel/NarrelText.h"

#include <algorithm>

bool LineMetadata::HasTag(const std::string& tag) const { return std::ranges::find(Tags, tag) != Tags.end(); }

bool NodeMetadata::HasTag(const std::string& tag) const { return std::ranges::find(Tags, tag) != Tags.end(); }

std::optional<std::string> NodeMetadata::GetHeader(const std::string& name) const {
    // A header that is missing and one without values give the same empty result.
    const auto found = Headers.find(name);
    return found == Headers.end() || found->second.empty() ? std::nullopt : std::optional(found->second.front());
}

std::optional<std::string> NodeMetadata::GetTrimmedHeader(const std::string& name) const {
    const auto value = GetHeader(name);
    // A header of blanks gives an empty string, not an empty optional.
    return value ? std::optional(std::string(Trimmed(*value))) : std::nullopt;
}
