/*
 * Turns compiled nodes and line ids into what a surface shows: node metadata from headers, and
 * lines or option texts from the lookup. A text is looked up, its placeholders are filled, and
 * then the speaker is split off.
 */
#include "Dialogue/NarrelContent.h"

#include "Dialogue/IDialogueLineLookup.h"
#include "Foundation/Extensions.h"
#include "Narrel/NarrelProgram.h"

#include <algorithm>

namespace {

constexpr const char* AutoContinueAfterVoice = "auto_continue_after_voice";

}  // namespace

NodeMetadata NarrelContent::BuildNodeMetadata(const NarrelNode& node) {
    NodeMetadata metadata;
    metadata.NodeName = node.Name;
    // A header may occur several times; the tags of all "tags" headers add up.
    for (const auto& [key, value] : node.Headers) {
        metadata.Headers[key].push_back(value);
        if (key == "tags") std::ranges::move(SplitTags(value), std::back_inserter(metadata.Tags));
    }
    // Must follow the loop, since this and the flags below read the collected headers and tags.
    metadata.NpcKey = metadata.GetTrimmedHeader("npc");
    metadata.IsEntryPoint = metadata.HasTag("entry_point");
    metadata.ShuffleOptions = metadata.HasTag("shuffle_options");
    metadata.AutoContinueAfterVoice = metadata.HasTag(AutoContinueAfterVoice);
    return metadata;
}

// A missing header is parsed as empty text, and whatever does not parse as a number gives the
// default.
int NarrelContent::ReadHeaderInt(const NodeMetadata& node, const std::string& name, int defaultValue) {
    return TryParseInt(node.GetHeader(name).value_or("")).value_or(defaultValue);
}

std::string NarrelContent::ApplySubstitutions(const std::string& text, const std::vector<std::string>& substitutions) {
    return substitutions.empty() ? text : FillPlaceholders(text, substitutions);
}

DialogueLine NarrelContent::ResolveLine(IDialogueLineLookup& lineLookup, const std::string& lineId,
                                        const std::vector<std::string>& substitutions) {
    auto localized = lineLookup.GetLocalizedLine(lineId);
    // Filled before splitting, so a speaker's name may come from a placeholder.
    auto speech = SplitSpeaker(ApplySubstitutions(localized.Text, substitutions));
    LineMetadata metadata{false, std::move(localized.Metadata)};
    metadata.AutoContinueAfterVoice = metadata.HasTag(AutoContinueAfterVoice);
    return {std::move(speech.Speaker), std::move(speech.Body), lineId, std::move(metadata)};
}

std::string NarrelContent::ResolveOptionText(IDialogueLineLookup& lineLookup, const std::string& lineId,
                                             const std::vector<std::string>& substitutions, LineMetadata& metadata) {
    // A speaker found in an option is dropped; only the body is returned.
    auto line = ResolveLine(lineLookup, lineId, substitutions);
    metadata = std::move(line.Metadata);
    return std::move(line.Text);
}
