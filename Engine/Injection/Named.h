#pragma once
#include <algorithm>
#include <cstddef>

template <std::size_t N>
struct ParameterName {
    consteval ParameterName(const char (&text)[N]) { std::copy_n(text, N, Text); }
    char Text[N];
};

// Tells two constructor arguments of one type apart: Named<"sourceA", AudioSource*>.
template <ParameterName Name, class T>
struct Named {
    T Value;
};
