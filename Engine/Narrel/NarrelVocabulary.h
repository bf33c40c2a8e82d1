// What scripts may use without declaring it, so that the compiler can report a misspelt name.
//
// Wherever a script names something (an argument, a header's value, a speaker), the vocabulary gives the *type* of that value.
// A type is an entry of Types, or one that the compiler knows itself: "integer", "node", "tags" and "conditions". Any other type,
// such as "text", takes every value.
#pragma once
#include "Narrel/NarrelFunctions.h"

#include <map>
#include <optional>

struct NarrelCommandRule {
    std::vector<std::string> Arguments;  // their types
    std::size_t Optional = 0;            // how many of the last ones may be left out

    bool operator==(const NarrelCommandRule&) const = default;
};

struct NarrelNodeTagRule {
    std::vector<std::string> Headers;  // that a node with this tag must have
    std::string Options;               // if set, the node's options aren't said by the learner but are values of this type
};

struct NarrelValueType {
    std::optional<std::vector<std::string>> Values;  // absent: any value
    bool AnyCase = false;
    std::vector<std::string> Lines;  // ids of the lines that must exist for each value in use, with "{0}" for the value
};

struct NarrelVocabulary {
    std::map<std::string, NarrelCommandRule> Commands;
    std::map<std::string, NarrelSignature> Functions;
    // "$friendship" also stands for "$friendship__mirra" and every other name that goes on with two underscores.
    std::map<std::string, NarrelKind> Variables;
    // The type of a function's first argument, or of what follows the two underscores in a variable's name.
    std::map<std::string, std::string> Subjects;

    // While one of these four is empty, scripts may use any name in its place.
    std::map<std::string, std::string> Headers;  // the type of each one's value
    std::map<std::string, NarrelNodeTagRule> NodeTags;
    std::map<std::string, std::string> LineTags;  // the type of what follows the colon, as in "#emote:wave"; empty without one
    std::string Speakers;                         // their type

    std::map<std::string, NarrelValueType> Types;
};
