#pragma once
#include "Records/Record.h"

#include <type_traits>

struct KorvalinServiceUtility {
    // A JSON object from whatever carries one: its text, a JSON tree, or a record.
    template <class T>
    static Json ParseAmbiguousData(const T& value) {
        if constexpr (std::convertible_to<T, std::string_view>)
            return Json::Parse(value);
        else if constexpr (std::same_as<T, Json>)
            return value.IsText() ? Json::Parse(value.Text()) : value;
        else
            return ToJson(value);
    }
};
