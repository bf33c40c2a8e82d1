#pragma once
#include <string>
#include <variant>

// What a dialogue variable or expression can hold. The first kind is the empty value of a variable that nobody set: it acts
// as false, 0 or "", whichever is asked for.
using NarrelValue = std::variant<std::monostate, bool, float, std::string>;

// As a learner would read it: "True" and "False", numbers as short as they can be.
std::string ToText(bool value);
std::string ToText(float value);
std::string ToText(const NarrelValue& value);
