#pragma once
#include "Narrel/NarrelFunctions.h"

#include <string_view>

// Checks the value of a "conditions" header: comparisons such as "$bread == given", joined by "&&", "||" and parentheses. The
// header is evaluated later by its reader, for whom a malformed condition is merely false. Throws NarrelScriptError, as does
// `kindOf` for a variable that can't be used here.
void CheckConditions(std::string_view conditions, const std::function<NarrelKind(const std::string& variable)>& kindOf);
