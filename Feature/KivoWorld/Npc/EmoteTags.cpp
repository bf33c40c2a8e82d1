/*
 * Finds a line's emote by trying the table's tags in order, and logs the first unknown emote tag
 * only if none matched.
 */
#include "Npc/EmoteTags.h"

#include "Dialogue/DialogueMetadata.h"
#include "Foundation/KivoWorldLog.h"

#include <algorithm>

std::optional<CharacterEmote> EmoteTags::TryResolveEmote(const LineMetadata& metadata) {
    for (const auto& [tag, emote] : All)
        if (metadata.HasTag(std::string(tag))) return emote;

    // The none tag is exempt, being a valid way to ask for nothing.
    const auto unknown = std::ranges::find_if(
        metadata.Tags, [](const std::string& tag) { return tag.starts_with(EmotePrefix) && tag != NoneTag; });
    if (unknown != metadata.Tags.end()) KivoWorldLog.Error("Unknown emote tag #" + *unknown);
    return std::nullopt;
}
