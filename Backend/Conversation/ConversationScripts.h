#pragma once
#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <vector>

// What a character says, and what it takes to move on. One file for each conversation.
struct ConversationScript {
    struct Hint {
        std::string Token, Meaning;
    };
    struct Line {
        std::string Text;
        std::vector<Hint> Hints;
    };
    struct Turn {
        std::vector<std::string> Hears;  // one of these words brings the turn; none: anything does
        std::vector<Line> Lines;
        std::optional<int> Conclusion;  // ends the conversation with this result
        std::string ConclusionPayload;
        std::string Error;  // said as an error instead of the lines
    };
    std::string Character;   // empty: anybody who has no script of their own
    std::string ResourceId;  // empty: for any
    std::string Language;
    std::vector<Turn> Turns;    // the first one opens the conversation
    std::vector<Line> Puzzled;  // said when no awaited word was heard
};

class ConversationScripts {
public:
    explicit ConversationScripts(const std::filesystem::path& folder);

    // The closest one: made for the resource, for the character, for the language, or simply the first.
    const ConversationScript& Find(const std::string& resourceId, const std::string& character,
                                   const std::string& language) const;

private:
    std::vector<ConversationScript> _scripts;
};
