#pragma once
#include <string>
#include <string_view>

class IDialogueLineLookup;
class INarrelProjectRegistry;

// What a whole dialogue project belongs to, such as a TV channel or a section of the bulletin board. A header on any of its nodes
// gives the key, and a line gives the name.
struct ProjectCategory {
    std::string_view Header;
    std::string_view LineIdPrefix;

    // For messages, as in "TV node", "no channel", "more than one TV channel" and "Channel line".
    std::string_view Surface, Noun, FullNoun, LineNoun;

    // The display name for the project that holds the node. Empty, and logged, unless it has exactly one key.
    std::string ResolveName(const std::string& nodeName, const INarrelProjectRegistry& projects,
                            IDialogueLineLookup& lines) const;

private:
    std::string FindKey(const std::string& nodeName, const INarrelProjectRegistry& projects) const;
};
