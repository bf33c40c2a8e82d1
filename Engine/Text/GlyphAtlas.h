// Pictures of single glyphs, drawn once and packed into shared pages.
#pragma once
#include "Display/Texture.h"
#include "Maths/Vector.h"

#include <cstdint>
#include <unordered_map>
#include <vector>

typedef struct _PangoFont PangoFont;

// Where a glyph's picture is and where it goes, relative to the pen. In pixels, y downwards.
struct GlyphPicture {
    int Page = 0;
    Rect Source;
    Vector2 Offset{0, 0};
    bool IsColored = false;  // brings its own colors, as an emoji does
};

struct GlyphKey {
    PangoFont* Font = nullptr;
    std::uint32_t Glyph = 0;
    float Scale = 1;   // pixels for each unit of the layout
    int Fraction = 0;  // quarters of a pixel that the pen stands right of the pixel grid
    int Growth = 0;    // quarters of a pixel that the outline is moved out
    int Softness = 0;  // pixels of blur
    bool operator==(const GlyphKey&) const = default;
};

class GlyphAtlas {
public:
    static constexpr int FirstPageSize = 512, LargestPageSize = 2048;

    GlyphAtlas();
    GlyphAtlas(const GlyphAtlas&) = delete;
    GlyphAtlas& operator=(const GlyphAtlas&) = delete;
    ~GlyphAtlas();

    const GlyphPicture& Find(const GlyphKey& key);
    const GlyphPicture& Solid() const { return _solid; }  // a white spot, for lines
    const std::vector<std::shared_ptr<Texture>>& Pages() const { return _pages; }

    // Forgets all glyphs. Everything that was built from them must be built again.
    void Clear();
    // Clears it, and makes larger pages from then on. False if they are as large as they get.
    bool Grow();

private:
    struct KeyHash {
        std::size_t operator()(const GlyphKey& key) const;
    };

    GlyphPicture Draw(const GlyphKey& key);
    GlyphPicture Pack(int width, int height);

    std::vector<std::shared_ptr<Texture>> _pages;
    std::unordered_map<GlyphKey, GlyphPicture, KeyHash> _glyphs;
    std::vector<PangoFont*> _fonts;  // kept alive, so that no other font gets the address of a dead one
    GlyphPicture _solid;
    int _pageSize = FirstPageSize;
    int _x = 0, _y = 0, _rowHeight = 0;
};
