#pragma once
#include "Records/Record.h"

// The backend's JSON: names and map keys in camelCase, enums by name.
struct KorvalinServiceJsonConvert {
    template <class T>
    static std::string SerializeObject(const T& value, bool isIndented = false) {
        return ToJson(value, Dialect::Backend).Print(isIndented);
    }
    template <class T>
    static T DeserializeObject(const std::string& text) {
        return ReadRecord<T>(text, Dialect::Backend);
    }
};
