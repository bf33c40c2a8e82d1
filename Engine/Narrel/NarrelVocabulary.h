#pragma once
#include "Narrel/NarrelFunctions.h"

#include <map>

// A command that scripts may give, with the names of its arguments. The last ones may be optional.
struct NarrelCommandRule {
    std::vector<std::string> Arguments;
    std::size_t Optional = 0;  // how many

    bool operator==(const NarrelCommandRule&) const = default;
};

// What a script may use that no script declares.
struct NarrelVocabulary {
    std::map<std::string, NarrelCommandRule> Commands;
    std::map<std::string, NarrelSignature> Functions;
    // A name stands for all variables that go on with "__" too.
    std::map<std::string, NarrelKind> Variables;
};
