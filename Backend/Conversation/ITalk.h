#pragma once
#include "Conversation/SpokenText.h"

// Something that a shop has in stock, and the choices that an order of it must settle.
struct MenuItem {
    struct Descriptor {
        std::string Key;
        std::vector<std::string> Values;
    };

    std::string Key;
    std::vector<Descriptor> Descriptors;
};

// What the module says about a conversation when it opens one.
struct TalkTopic {
    std::string Node;  // of the script that the learner is in
    std::string ResourceId;
    std::string Character;
    std::string Language;
    std::optional<std::vector<MenuItem>> Menu;  // where something is ordered
};

// One turn of the character.
struct TalkTurn {
    static constexpr int Failed = -1;

    std::vector<std::string> Lines = {};
    // Ends the talk with the node's option of that number, not counting "fail", which Failed takes. The lines of a concluding
    // turn aren't shown: the option's branch answers.
    std::optional<int> Conclusion = {};
    std::string ConclusionPayload = {};
    std::string Error = {};  // sent in place of all else
};

// The character's side of one conversation. ConversationSession gives it a voice, hints and the wire format.
class ITalk {
public:
    virtual ~ITalk() = default;

    // What the learner is to achieve.
    virtual std::string Goal() const = 0;
    // The module wants an opening turn, but shows the node's own line in its place.
    virtual TalkTurn Open() = 0;
    virtual TalkTurn Hear(const SpokenText& said) = 0;
};
