/*
 * Turns an element's style, pictures and text into quads and appends them to a list that the
 * caller owns. DrawBox goes from back to front: shadows, background, gradient, picture, then the
 * border that covers their edges. AddBox gives the box-shaped quads their place and round corners,
 * and the callers then change what makes them a shadow, a picture or a border. Sizes are in the
 * element's own units; the pixel scale matters only for the edge under a border and for text.
 */
#include "Elements/ElementPainter.h"

#include "Display/Texture.h"
#include "Elements/ElementImages.h"
#include "Text/TextEngine.h"

#include <algorithm>
#include <cmath>

#include <glm/common.hpp>
#include <glm/trigonometric.hpp>

// The reference points into the list and holds only until the next quad is added. Growth moves all
// four sides outwards, or inwards if negative: 100 by 40 at the origin with growth 4 becomes 108
// by 48 at -4, -4.
ElementQuad& ElementPainter::AddBox(const Rect& place, Color tint, float growth) {
    auto& quad = _quads.emplace_back();
    quad.Place = {place.X - growth, place.Y - growth, place.Width + 2 * growth, place.Height + 2 * growth};
    quad.Tints.fill(tint);
    const float shorter = std::min(_size.x, _size.y);
    const auto radius = [&](const StyleLength& length) {
        const float wanted = std::min(length.Of(shorter), shorter / 2);
        // A square corner stays square however much the box grows. A round one follows the growth
        // to keep its curve parallel: radius 8 with growth 4 gives 12, with growth -10 it gives 0.
        return wanted <= 0 ? 0 : std::max(wanted + growth, 0.0f);
    };
    quad.Radii = {radius(_style.RadiusTopLeft), radius(_style.RadiusTopRight), radius(_style.RadiusBottomRight),
                  radius(_style.RadiusBottomLeft)};
    return quad;
}

void ElementPainter::DrawBox() {
    const Rect whole{0, 0, _size.x, _size.y};
    for (const auto& shadow : _style.Shadows) {
        if (shadow.Tint.A <= 0) continue;
        auto& quad = AddBox({shadow.X, shadow.Y, _size.x, _size.y}, shadow.Tint, shadow.Spread);
        quad.Is = ElementQuad::Kind::Shadow;
        quad.Softness = shadow.Blur;
        quad.Border = {shadow.X, shadow.Y, shadow.Spread, 0};
    }

    const Vector4 border(_style.BorderLeft, _style.BorderTop, _style.BorderRight, _style.BorderBottom);
    const bool hasBorder = _style.BorderColor.A > 0 && border != Vector4(0);
    // The fill ends a pixel under the border, so that it never shines out at the edge.
    const float thinnest = std::min({border.x, border.y, border.z, border.w});
    // With a border of 3 at two pixels per unit, the fill shrinks by 2.5. If one side has no
    // border, the thinnest is 0 and the fill keeps its full size.
    const float under = hasBorder ? -std::max(thinnest - 1 / _pixelsPerUnit, thinnest / 2) : 0;
    if (_style.Background.A > 0) AddBox(whole, _style.Background, under);
    if (const auto& gradient = _style.Gradient; gradient.From.A > 0 || gradient.To.A > 0) {
        const float angle = glm::radians(gradient.Degrees);
        const Vector2 way(std::sin(angle), -std::cos(angle));
        // Dividing by this puts the two extreme corners exactly at From and To. At 45 degrees the
        // bottom left gets From, the top right To, and the other two the middle.
        const float length = std::abs(way.x) + std::abs(way.y);
        const auto at = [&](float x, float y) {
            return Mix(gradient.From, gradient.To, ((way.x * x + way.y * y) / length + 1) / 2);
        };
        AddBox(whole, Color::White, under).Tints = {at(-1, -1), at(1, -1), at(1, 1), at(-1, 1)};
    }
    if (!_style.BackgroundImage.empty()) DrawImage(_images.Find(_style.BackgroundImage));
    if (hasBorder) AddBox(whole, _style.BorderColor).Border = border;
}

void ElementPainter::DrawImage(const std::shared_ptr<const Texture>& image) {
    if (!image || _size.x <= 0 || _size.y <= 0) return;
    // For a 100 by 100 image on 200 by 100 this is (2, 1). Contain then places it 100 wide at x
    // 50; Cover fills the box and shows the middle half of the image's height.
    const Vector2 across = _size / Vector2(float(image->Width()), float(image->Height()));
    Rect place{0, 0, _size.x, _size.y}, source{0, 0, 1, 1};
    if (_style.Fit == ImageFit::Contain) {
        const Vector2 fitted = _size * (std::min(across.x, across.y) / across);
        place = {(_size.x - fitted.x) / 2, (_size.y - fitted.y) / 2, fitted.x, fitted.y};
    } else if (_style.Fit == ImageFit::Cover) {
        const Vector2 seen = across / std::max(across.x, across.y);
        source = {(1 - seen.x) / 2, (1 - seen.y) / 2, seen.x, seen.y};
    }
    auto& quad = AddBox(place, _style.ImageTint);
    quad.Is = ElementQuad::Kind::Picture;
    quad.Source = source;
    quad.Image = image;
}

void ElementPainter::DrawText(const TextLayout& layout, Vector2 place) {
    TextLook look;
    look.Face = _style.Text;
    look.Outline = _style.OutlineColor;
    look.OutlineWidth = _style.OutlineWidth;
    look.Underlay = _style.Underlay.Tint;
    look.UnderlayOffset = {_style.Underlay.X, _style.Underlay.Y};
    look.UnderlaySoftness = _style.Underlay.Blur;
    const auto letters = _text.Draw(layout, look, _pixelsPerUnit);
    _quads.reserve(_quads.size() + letters.size());
    for (const auto& letter : letters) {
        auto& quad = _quads.emplace_back();
        quad.Is = ElementQuad::Kind::Glyph;
        quad.Place = {place.x + letter.Place.X, place.y + letter.Place.Y, letter.Place.Width, letter.Place.Height};
        quad.Anchor = place;
        quad.Tints.fill(letter.Tint);
        quad.Source = letter.Source;
        quad.Image = _text.Pages()[std::size_t(letter.Page)];
    }
}
