#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// Header fields of a request or an answer. Names are the same in any case; setting a field replaces it in its place.
class WebHeaders {
public:
    // Refuses names and values that hold CR, LF or NUL, with std::invalid_argument.
    void Set(std::string_view name, std::string_view value);
    // Like Set, but joins the values of a field that comes more than once.
    void Add(std::string_view name, std::string_view value);
    void Remove(std::string_view name);

    // The value, or an empty text when there is no such field.
    std::string_view operator[](std::string_view name) const;
    bool Has(std::string_view name) const;

    auto begin() const { return _fields.begin(); }
    auto end() const { return _fields.end(); }

private:
    std::vector<std::pair<std::string, std::string>> _fields;
};
