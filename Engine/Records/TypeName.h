#pragma once
#include <string>
#include <string_view>
#include <typeinfo>

// The name of a type without what it is nested in.
template <class T>
consteval std::string_view ShortTypeName() {
    const std::string_view text = __PRETTY_FUNCTION__;
    const auto begin = text.find("T = ") + 4;
    auto name = text.substr(begin, text.size() - begin - 1);
    name = name.substr(0, name.find('<'));
    return name.substr(name.find_last_of(":)") + 1);
}

// The same for an object's dynamic type: ShortTypeName(typeid(service)).
std::string ShortTypeName(const std::type_info& type);

// With its template arguments, as a developer wants to read it: ISubscriber<QuestListChanged>.
std::string ReadableTypeName(const std::type_info& type);
