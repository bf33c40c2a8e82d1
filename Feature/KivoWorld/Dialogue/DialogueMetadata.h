#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

struct NarrelNode;

// What a script says about a line beside its text.
struct LineMetadata {
    bool AutoContinueAfterVoice = false;
    std::vector<std::string> Tags;

    bool HasTag(const std::string& tag) const;
};

// What a script says about a node beside its dialogue. An empty one stands for no node.
struct NodeMetadata {
    using HeaderMap = std::map<std::string, std::vector<std::string>>;

    std::string NodeName;
    bool IsEntryPoint = false;
    std::optional<std::string> NpcKey;
    bool ShuffleOptions = false;
    bool AutoContinueAfterVoice = false;
    std::vector<std::string> Tags;
    HeaderMap Headers;  // values in the order in which they are written

    bool HasTag(const std::string& tag) const;
    std::optional<std::string> GetHeader(const std::string& name) const;  // the first value, as written
    std::optional<std::string> GetTrimmedHeader(const std::string& name) const;
};

struct DialogueLine {
    std::optional<std::string> Speaker;
    std::string Text;
    std::string LineId;
    LineMetadata Metadata;
};

struct DialogueOption {
    int Id = 0;
    std::string Text;
    std::string LineId;
    bool IsAvailable = true;  // an option whose condition failed is listed all the same
    LineMetadata Metadata;
};
