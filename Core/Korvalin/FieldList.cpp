#include "Korvalin/FieldList.h"

#include <algorithm>

std::string FieldList::ToFieldString() const {
    auto names = _fields;
    std::ranges::sort(names);
    const auto repeated = std::ranges::unique(names);
    names.erase(repeated.begin(), repeated.end());
    std::string text;
    for (const auto& name : names) text += (text.empty() ? "" : ",") + name;
    return text;
}

std::string FieldList::Nested(const std::string& key, std::string_view innerFieldString) {
    return innerFieldString.empty() ? key : key + "{" + std::string(innerFieldString) + "}";
}

FieldList FieldList::Combine(const FieldList& more) const {
    auto all = _fields;
    all.insert(all.end(), more.begin(), more.end());
    return all;
}
