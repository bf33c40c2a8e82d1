// A colour that changes from 0 to 1, through keys for the colour and others for its alpha.
#pragma once
#include "Maths/Colour.h"

#include <vector>

struct GradientColorKey {
    Colour Color = Colour::White;  // without its alpha
    float Time = 0;
    bool operator==(const GradientColorKey&) const = default;
};

struct GradientAlphaKey {
    float Alpha = 1, Time = 0;
    bool operator==(const GradientAlphaKey&) const = default;
};

struct Gradient {
    std::vector<GradientColorKey> ColorKeys{{Colour::White, 0}, {Colour::White, 1}};  // by time
    std::vector<GradientAlphaKey> AlphaKeys{{1, 0}, {1, 1}};
    bool operator==(const Gradient&) const = default;

    static Gradient Between(Colour from, Colour to) { return {{{from, 0}, {to, 1}}, {{from.A, 0}, {to.A, 1}}}; }

    // Before the first key and after the last one their values hold.
    Colour At(float time) const;
};
