/*
 * Finds the name of the category to which a node's project belongs: the headers of the project's
 * nodes give a key, and the prefix plus that key is the id of a localized line. Failures are
 * logged and give an empty name.
 */
#include "Dialogue/ProjectCategory.h"

#include "Dialogue/IDialogueLineLookup.h"
#include "Dialogue/NarrelProjectRegistry.h"
#include "Foundation/KivoWorldLog.h"
#include "Narrel/NarrelText.h"
#include "Records/TextCase.h"

#include <algorithm>

#include <fmt/format.h>

std::string ProjectCategory::ResolveName(const std::string& nodeName, const INarrelProjectRegistry& projects,
                                         IDialogueLineLookup& lines) const {
    const auto key = FindKey(nodeName, projects);
    // The key is empty if no project holds the node, no header has a value, or the values
    // conflict. FindKey logs the last case itself as well.
    if (key.empty()) {
        KivoWorldLog.Error(fmt::format("{} node '{}' belongs to no {}", Surface, nodeName, Noun));
        return {};
    }
    const auto lineId = std::string(LineIdPrefix) + key;
    auto name = lines.GetLocalizedLine(lineId).Text;
    if (name.empty()) KivoWorldLog.Error(fmt::format("{} line '{}' resolved to no text", LineNoun, lineId));
    return name;
}

std::string ProjectCategory::FindKey(const std::string& nodeName, const INarrelProjectRegistry& projects) const {
    const auto holdsNode = [&](const NarrelProjectRef& one) { return one->Program && one->Program->FindNode(nodeName); };
    // If several projects hold the node, the one loaded first counts.
    const auto project = std::ranges::find_if(projects.Projects(), holdsNode);
    if (project == projects.Projects().end()) return {};

    std::string key;
    for (const auto& node : (*project)->Program->Nodes) {
        const auto* header = node->FindHeader(Header);
        const auto value = header ? Trimmed(*header) : std::string_view();
        if (value.empty()) continue;
        if (!key.empty() && !EqualAnyCase(key, value)) {
            KivoWorldLog.Error(fmt::format("Narrel project '{}' declares more than one {}", (*project)->Name, FullNoun));
            return {};
        }
        // Headers "News" and "news" agree, and the later spelling goes into the line id.
        key = value;
    }
    return key;
}
