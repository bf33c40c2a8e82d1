// Measures texts, breaks them into lines and turns them into textured rectangles.
//
//     auto layout = text.Layout("Hola, <b>amigo</b>", style, {200, Unlimited});
//     for (const TextQuad& quad : text.Draw(*layout, look, pixelsPerUnit)) …
//
// Layouts and glyphs are cached, so asking again for the same text is cheap. Quads aren't: the caller keeps them.
#pragma once
#include "Text/TextLayout.h"
#include "Text/TextStyle.h"

#include <limits>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class GlyphAtlas;
class Texture;

inline constexpr float Unlimited = std::numeric_limits<float>::infinity();

// A piece of a glyph page at a place of the layout, y downwards. Draw them in order.
struct TextQuad {
    Rect Place;
    Rect Source;  // texture coordinates
    Color Tint;
    int Page = 0;
};

class TextEngine {
public:
    // The folder's fonts are those of everything that is written from now on: see AppFonts.h.
    explicit TextEngine(const std::string& fontFolder = "Assets/Fonts");
    ~TextEngine();

    // Never null. The width is where lines wrap and what they are aligned in.
    std::shared_ptr<const TextLayout> Layout(std::string_view text, const TextStyle& style, Vector2 box = {Unlimited, Unlimited});
    Vector2 Measure(std::string_view text, const TextStyle& style, float maxWidth = Unlimited) {
        return Layout(text, style, {maxWidth, Unlimited})->Size();
    }

    // How many layouts weren't found in the cache and had to be made.
    std::size_t LayoutsMade() const;

    std::vector<TextQuad> Draw(const TextLayout& layout, const TextLook& look, float pixelsPerUnit);

    const std::vector<std::shared_ptr<Texture>>& Pages() const;

    // Call once a frame, before anything asks for quads. When too many glyphs have piled up, it forgets them all, and quads
    // made before that must be asked for again.
    void Trim();
    int Edition() const { return _edition; }

private:
    struct Shaper;
    std::unique_ptr<Shaper> _shaper;
    std::unique_ptr<GlyphAtlas> _atlas;
    int _edition = 0;
};
