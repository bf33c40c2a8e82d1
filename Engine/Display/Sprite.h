// A part of a texture that is shown as one flat picture. Never changes once it is made.
#pragma once
#include "Maths/Vector.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class Assets;
class Texture;

// Distances from the four sides of a rectangle.
struct Sides {
    float Left = 0, Bottom = 0, Right = 0, Top = 0;
    bool operator==(const Sides&) const = default;
};

class Sprite {
public:
    struct Settings {
        std::string Name;
        std::optional<Rect> Area;   // in the texture's pixels, from its lower left corner; none is all of it
        Vector2 Pivot{0.5f, 0.5f};  // parts of the area
        Sides Border;               // pixels that slicing doesn't stretch
        Sides Padding;              // clear pixels that were cut off the picture's sides
        float PixelsPerUnit = 100;
        std::vector<Vector2> Outline;  // a convex shape in the area's pixels that holds all that is visible; none is all of it
    };

    Sprite(std::shared_ptr<const Texture> texture, Settings settings);
    explicit Sprite(std::shared_ptr<const Texture> texture) : Sprite(std::move(texture), Settings()) {}

    // A PNG file as it is, or a JSON file with its "picture" and settings.
    static std::shared_ptr<Sprite> Load(Assets& assets, const std::string& path);

    int Id() const { return _id; }  // no other sprite of this process has it
    const std::string& Name() const { return _settings.Name; }
    const std::shared_ptr<const ::Texture>& Texture() const { return _texture; }
    const Rect& Area() const { return *_settings.Area; }
    Vector2 Pivot() const { return _settings.Pivot * Area().Size(); }  // in pixels of the area
    const Sides& Border() const { return _settings.Border; }
    const Sides& Padding() const { return _settings.Padding; }
    float PixelsPerUnit() const { return _settings.PixelsPerUnit; }

    Rect OuterUv() const { return ToUv(Area()); }
    Rect InnerUv() const;  // without the border

    // Its own triangles, in units around the pivot.
    const std::vector<Vector2>& Vertices() const { return _vertices; }
    const std::vector<Vector2>& Uvs() const { return _uvs; }
    const std::vector<std::uint16_t>& Triangles() const { return _triangles; }
    Vector2 Size() const { return Area().Size() / PixelsPerUnit(); }

private:
    Rect ToUv(const Rect& pixels) const;

    std::shared_ptr<const ::Texture> _texture;
    Settings _settings;
    int _id;
    std::vector<Vector2> _vertices, _uvs;
    std::vector<std::uint16_t> _triangles;
};
