// Colours as shaders take them and as bytes.
#pragma once
#include <cstdint>

struct Color32 {
    // Alpha starts at 255, so a colour given only three parts is opaque.
    std::uint8_t R = 0, G = 0, B = 0, A = 255;
    bool operator==(const Color32&) const = default;
};

struct Colour {
    float R = 0, G = 0, B = 0, A = 1;
    bool operator==(const Colour&) const = default;

    // Clear is black with alpha 0, so halfway from White to Clear is grey at half alpha.
    static const Colour White, Black, Clear;
};
// These must follow the struct, which is incomplete inside its own body.
inline constexpr Colour Colour::White{1, 1, 1, 1}, Colour::Black{0, 0, 0, 1}, Colour::Clear{0, 0, 0, 0};

constexpr Colour operator*(Colour a, Colour b) { return {a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A}; }
constexpr Colour operator*(Colour a, float factor) { return {a.R * factor, a.G * factor, a.B * factor, a.A * factor}; }
// Sums are not clamped, alpha included: two opaque colours add up to alpha 2, which ToColor32
// later cuts to 255.
constexpr Colour operator+(Colour a, Colour b) { return {a.R + b.R, a.G + b.G, a.B + b.B, a.A + b.A}; }
constexpr Colour WithAlpha(Colour colour, float alpha) { return {colour.R, colour.G, colour.B, alpha}; }

// Mixes without clamping, so that overshooting curves may overshoot.
constexpr Colour Mix(Colour from, Colour to, float part) { return from + (to + from * -1.0f) * part; }

Color32 ToColor32(Colour colour);
constexpr Colour ToColour(Color32 bytes) {
    return {float(bytes.R) / 255, float(bytes.G) / 255, float(bytes.B) / 255, float(bytes.A) / 255};
}
