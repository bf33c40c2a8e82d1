#pragma once
#include "Narrel/NarrelFunctions.h"

#include <map>

// A command that scripts may give, with the names of its arguments. Those from Required on may be left out.
struct NarrelCommandRule {
    std::vector<std::string> Arguments;
    std::size_t Required = 0;
};

// What a script may use that no script declares.
struct NarrelVocabulary {
    std::map<std::string, NarrelCommandRule> Commands;
    std::map<std::string, NarrelSignature> Functions;
    // A name stands for all variables that go on with "__" too.
    std::map<std::string, NarrelKind> Variables;
};
