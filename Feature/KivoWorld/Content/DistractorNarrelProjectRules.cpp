/*
 * Reduces a quest program to a single node for a TV or bulletin board. Both entry points share one
 * routine and differ only in the header names and message wording they pass. The given program is
 * left as it is, since the chosen node is copied before its headers and steps are edited.
 */
#include "Content/DistractorNarrelProjectRules.h"

#include "Narrel/NarrelText.h"
#include "Records/TextCase.h"

namespace {

struct Surface {
    std::string Name;  // in messages
    std::string NodeHeader, NodeName;
    std::string ChannelHeader, ChannelName;
};

// The first header of that name counts. A missing header and a blank one both come back empty, so
// callers treat them alike.
std::string HeaderOf(const NarrelNode& node, const std::string& name) {
    for (const auto& [key, value] : node.Headers)
        if (key == name) return std::string(Trimmed(value));
    return {};
}

NarrelProgram Cut(const Surface& surface, const std::string& questKey, const NarrelProgram& program) {
    const auto refuse = [&](const std::string& why) {
        throw NarrelFormatError(surface.Name + " distractor quest " + why + " (" + questKey + ")");
    };
    const NarrelNode* shown = nullptr;
    std::string channel;
    for (const auto& node : program.Nodes) {
        if (!HeaderOf(*node, surface.NodeHeader).empty()) {
            if (shown) refuse("has more than one " + surface.NodeName);
            shown = node.get();
        }
        // The channel may stand on a different node from the shown one, so every node is searched.
        // Spellings that differ only in case agree, and the last is kept: "News" then "news" gives
        // "news".
        const auto own = HeaderOf(*node, surface.ChannelHeader);
        if (own.empty()) continue;
        if (!channel.empty() && !EqualAnyCase(own, channel)) refuse("declares more than one " + surface.ChannelName);
        channel = own;
    }
    if (!shown) refuse("has no " + surface.NodeName);
    if (channel.empty()) refuse("has no " + surface.ChannelName);

    auto copy = std::make_shared<NarrelNode>(*shown);
    // Dropping the conditions keeps the node always eligible. The channel header is removed and
    // added again, so the copy carries it exactly once.
    std::erase_if(copy->Headers,
                  [&](const auto& header) { return header.Key == "conditions" || header.Key == surface.ChannelHeader; });
    copy->Headers.push_back({surface.ChannelHeader, channel});
    // For the quest key "market", this deletes the steps that store to "$market_observed".
    DeleteSteps(*copy, [observed = "$" + questKey + "_observed"](const auto& step) {
        const auto* store = std::get_if<NarrelStep::Store>(&step);
        return store && store->Variable == observed;
    });
    return {
        .Name = program.Name, .LanguageVersion = program.LanguageVersion, .Variables = {}, .SmartVariables = {}, .Nodes = {copy}};
}

}  // namespace

NarrelProgram DistractorNarrelProjectRules::CreateTvProgram(const std::string& questKey, const NarrelProgram& program) {
    return Cut({"TV", "tv", "TV node", "tv_channel", "TV channel"}, questKey, program);
}

NarrelProgram DistractorNarrelProjectRules::CreateBulletinProgram(const std::string& questKey, const NarrelProgram& program) {
    return Cut({"Bulletin", "bulletin", "bulletin node", "bulletin_section", "bulletin section"}, questKey, program);
}
