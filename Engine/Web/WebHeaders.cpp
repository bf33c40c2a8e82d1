/*
 * Keeps header fields in a vector, in the order they were first set, and finds them by a linear
 * search that ignores case. New values enter through Set, which checks them first, so no stored
 * field can break up the header lines.
 */
#include "Web/WebHeaders.h"

#include <algorithm>
#include <stdexcept>

namespace {

bool IsSame(std::string_view a, std::string_view b) {
    // Changes ASCII letters only, whatever the locale is.
    const auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; };
    return std::ranges::equal(a, b, {}, lower, lower);
}

auto Find(auto& fields, std::string_view name) {
    return std::ranges::find_if(fields, [&](const auto& field) { return IsSame(field.first, name); });
}

void RefuseLineBreaks(std::string_view text, std::string_view what) {
    // The length 3 is needed: without it the view would end before the NUL.
    if (text.find_first_of(std::string_view("\r\n\0", 3)) == std::string_view::npos) return;
    throw std::invalid_argument("a header " + std::string(what) + " can't hold a line break or NUL");
}

}  // namespace

void WebHeaders::Set(std::string_view name, std::string_view value) {
    RefuseLineBreaks(name, "name");
    RefuseLineBreaks(value, "value");
    if (const auto field = Find(_fields, name); field != _fields.end())
        field->second = value;
    else
        _fields.emplace_back(name, value);
}

// Adding "a" and then "b" gives "a, b", in the place and with the spelling of the first name.
void WebHeaders::Add(std::string_view name, std::string_view value) {
    if (Has(name))
        Set(name, std::string((*this)[name]) + ", " + std::string(value));
    else
        Set(name, value);
}

void WebHeaders::Remove(std::string_view name) {
    std::erase_if(_fields, [&](const auto& field) { return IsSame(field.first, name); });
}

// The view points into the stored field and lasts only until the fields change.
std::string_view WebHeaders::operator[](std::string_view name) const {
    const auto field = Find(_fields, name);
    return field == _fields.end() ? std::string_view() : field->second;
}

bool WebHeaders::Has(std::string_view name) const { return Find(_fields, name) != _fields.end(); }
