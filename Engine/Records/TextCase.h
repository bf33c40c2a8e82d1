// Letter case of wire names: ASCII only, whatever the learner's language.
#pragma once
#include <string>
#include <string_view>

bool EqualAnyCase(std::string_view a, std::string_view b);
std::string LowerCase(std::string_view text);

// A leading run of capitals is lowered; its last stays if a lower-case letter follows: UserId → userId, URLValue → urlValue, ID →
// id.
std::string CamelCase(std::string_view name);
