// Colors as shaders take them and as bytes.
#pragma once
#include <cstdint>

struct Color32 {
    std::uint8_t R = 0, G = 0, B = 0, A = 255;
    bool operator==(const Color32&) const = default;
};

struct Color {
    // JsonForm<Color> reads and writes these through a pointer to R, so their order must stay and
    // nothing may come between them.
    float R = 0, G = 0, B = 0, A = 1;
    bool operator==(const Color&) const = default;

    static const Color White, Black, Clear;
};
// Defined out here because Color is still incomplete inside its own body.
inline constexpr Color Color::White{1, 1, 1, 1}, Color::Black{0, 0, 0, 1}, Color::Clear{0, 0, 0, 0};

constexpr Color operator*(Color a, Color b) { return {a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A}; }
// Alpha is scaled too. Mix relies on that with a factor of -1, so parts may leave 0 to 1 on the
// way.
constexpr Color operator*(Color a, float factor) { return {a.R * factor, a.G * factor, a.B * factor, a.A * factor}; }
constexpr Color operator+(Color a, Color b) { return {a.R + b.R, a.G + b.G, a.B + b.B, a.A + b.A}; }
constexpr Color WithAlpha(Color color, float alpha) { return {color.R, color.G, color.B, alpha}; }

// Mixes without clamping, so that overshooting curves may overshoot.
constexpr Color Mix(Color from, Color to, float part) { return from + (to + from * -1.0f) * part; }

Color32 ToColor32(Color color);
// 255 gives exactly 1, and ToColor32 gets the same bytes back.
constexpr Color ToColor(Color32 bytes) {
    return {float(bytes.R) / 255, float(bytes.G) / 255, float(bytes.B) / 255, float(bytes.A) / 255};
}
