/*
 * Holds a JSON value in a variant and gives it out without checks on the caller's side: a getter
 * asked for another kind returns the fallback or a shared empty object. Lookups return references,
 * so they can be chained through members that don't exist. Set and Append change the tree in place
 * and return the value they were called on.
 */
#include "Records/Json.h"

#include <algorithm>
#include <charconv>
#include <cmath>

Json::Json() noexcept = default;
Json::Json(std::nullptr_t) noexcept : _value(nullptr) {}
Json::Json(double value) noexcept : _value(value) {}
Json::Json(std::string text) noexcept : _value(std::move(text)) {}
Json::Json(std::string_view text) : _value(std::string(text)) {}
Json::Json(const char* text) : _value(std::string(text)) {}
Json::Json(List items) noexcept : _value(std::move(items)) {}
Json::Json(Object members) noexcept : _value(std::move(members)) {}
Json::Json(const Json&) = default;
Json::Json(Json&&) noexcept = default;
Json& Json::operator=(const Json&) = default;
Json& Json::operator=(Json&&) noexcept = default;
Json::~Json() = default;
bool Json::operator==(const Json&) const = default;

Json::Json(float value) : _value(double(value)) {
    // Widening alone would turn 0.1f into 0.10000000149011612. Its shortest text is "0.1", and
    // reading that back as a double gives the number that prints as 0.1. Infinities and NaN keep
    // the widened value.
    if (!std::isfinite(value)) return;
    char digits[32];
    const auto end = std::to_chars(digits, std::end(digits), value).ptr;
    std::from_chars(digits, end, std::get<double>(_value));
}

bool Json::Bool(bool otherwise) const {
    const auto* value = std::get_if<bool>(&_value);
    return value ? *value : otherwise;
}

std::int64_t Json::Integer(std::int64_t otherwise) const {
    if (const auto* value = std::get_if<std::int64_t>(&_value)) return *value;
    const auto* number = std::get_if<double>(&_value);
    // A double counts when it is whole: 3.0 gives 3, 3.5 the fallback. The bound comes before the
    // cast because converting a double that is out of range is undefined; NaN fails it too.
    return number && std::abs(*number) < 0x1p63 && *number == std::trunc(*number) ? std::int64_t(*number) : otherwise;
}

double Json::Number(double otherwise) const {
    if (const auto* value = std::get_if<double>(&_value)) return *value;
    const auto* integer = std::get_if<std::int64_t>(&_value);
    // Whole numbers beyond 2^53 may be rounded here.
    return integer ? double(*integer) : otherwise;
}

const std::string& Json::Text() const {
    static const std::string empty;
    const auto* text = std::get_if<std::string>(&_value);
    return text ? *text : empty;
}

const Json::List& Json::Items() const {
    static const List none;
    const auto* items = std::get_if<List>(&_value);
    return items ? *items : none;
}

const Json::Object& Json::Members() const {
    static const Object none;
    const auto* members = std::get_if<Object>(&_value);
    return members ? *members : none;
}

// The one object that all failed lookups refer to, so the reference stays valid after the call.
static const Json absent;

// Of two members with one name the later counts.
const Json& Json::operator[](std::string_view name) const {
    const auto& members = Members();
    const auto found = std::find_if(members.rbegin(), members.rend(), [&](const auto& member) { return member.Name == name; });
    return found == members.rend() ? absent : found->Value;
}

const Json& Json::At(std::size_t index) const { return index < Items().size() ? Items()[index] : absent; }

Json& Json::Set(std::string_view name, Json value) {
    // Text, numbers and other kinds aren't replaced: std::get then throws std::bad_variant_access.
    // Append does the same.
    if (!HasValue()) _value = Object();
    auto& members = std::get<Object>(_value);
    // Searches from the back, as operator[] does, so that it replaces the member which a lookup
    // would find.
    const auto found = std::find_if(members.rbegin(), members.rend(), [&](const auto& member) { return member.Name == name; });
    if (found == members.rend())
        members.push_back({std::string(name), std::move(value)});
    else
        found->Value = std::move(value);
    return *this;
}

Json& Json::Append(Json item) {
    if (!HasValue()) _value = List();
    std::get<List>(_value).push_back(std::move(item));
    return *this;
}

bool Json::Remove(std::string_view name) {
    auto* members = std::get_if<Object>(&_value);
    // Takes out all members of that name; otherwise an earlier duplicate would show up in the next
    // lookup.
    return members && std::erase_if(*members, [&](const auto& member) { return member.Name == name; }) > 0;
}
