#pragma once
#include "Narrel/NarrelFunctions.h"
#include "Narrel/NarrelProgram.h"

#include <functional>
#include <optional>
#include <stdexcept>

// A mistake in a script, worded for its author.
struct NarrelScriptError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// The names that an expression may use. Each returns none for an unknown name.
struct NarrelNames {
    std::function<std::optional<NarrelKind>(const std::string&)> Variable;
    std::function<const NarrelSignature*(const std::string&)> Function;
};

// Appends the steps that leave the value of the expression on the stack, and tells its kind. Throws NarrelScriptError.
NarrelKind CompileExpression(std::string_view text, const NarrelNames& names, NarrelSteps& steps);
