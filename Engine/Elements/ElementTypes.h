// The kinds of elements that documents can name. Each library adds its own in one function.
#pragma once
#include "Elements/Element.h"

#include <functional>
#include <string>
#include <string_view>
#include <typeinfo>
#include <unordered_map>

class ElementTypes {
public:
    ElementTypes();  // with the built-in types

    template <class T>
    void Add() {
        _makers[std::string(NameOf(typeid(T)))] = [] { return std::make_shared<T>(); };
    }
    // Nothing for an unknown name.
    std::shared_ptr<Element> Make(const std::string& name) const;

    // The name of the class; the built-in types drop "Element" at their end.
    static std::string_view NameOf(const std::type_info& type);

private:
    std::unordered_map<std::string, std::function<std::shared_ptr<Element>()>> _makers;
};
