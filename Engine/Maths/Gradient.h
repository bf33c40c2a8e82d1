// A color that changes from 0 to 1, through keys for the color and others for its alpha.
#pragma once
#include "Maths/Color.h"

#include <vector>

struct GradientColorKey {
    ::Color Color = ::Color::White;  // without its alpha
    float Time = 0;
    bool operator==(const GradientColorKey&) const = default;
};

struct GradientAlphaKey {
    float Alpha = 1, Time = 0;
    bool operator==(const GradientAlphaKey&) const = default;
};

struct Gradient {
    std::vector<GradientColorKey> ColorKeys{{Color::White, 0}, {Color::White, 1}};  // by time
    std::vector<GradientAlphaKey> AlphaKeys{{1, 0}, {1, 1}};
    bool operator==(const Gradient&) const = default;

    static Gradient Between(Color from, Color to) { return {{{from, 0}, {to, 1}}, {{from.A, 0}, {to.A, 1}}}; }

    // Before the first key and after the last one their values hold.
    Color At(float time) const;
    // From 0 to 1, with those of all keys between. From each to the next the color changes evenly.
    std::vector<float> Times() const;
    // The same from its end to its start.
    Gradient Reversed() const;
};
