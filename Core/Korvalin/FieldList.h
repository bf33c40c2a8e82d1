#pragma once
#include <string>
#include <string_view>
#include <vector>

// Names of the fields that a backend answer should have.
class FieldList {
public:
    FieldList(std::vector<std::string> fields) : _fields(std::move(fields)) {}

    // "email,id,username": sorted, each name once.
    std::string ToFieldString() const;
    // "courses{id,title}", or just the key when nothing is asked of it.
    static std::string Nested(const std::string& key, std::string_view innerFieldString);
    FieldList Combine(const FieldList& more) const;

    auto begin() const { return _fields.begin(); }
    auto end() const { return _fields.end(); }

private:
    std::vector<std::string> _fields;
};
