#pragma once
#include "Display/ChangeLog.h"
#include "Display/GraphicsResource.h"

#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class Assets;

// A picture in memory. Rows run from the top; a pixel is 0xAARRGGBB with the colors already multiplied by alpha,
// which is Cairo's own ARGB32, so that Cairo can draw straight into it.
struct Picture {
    int Width = 0, Height = 0;
    std::vector<std::uint32_t> Pixels;

    Picture() = default;
    Picture(int width, int height, std::uint32_t fill = 0)
        : Width(width), Height(height), Pixels(std::size_t(width) * std::size_t(height), fill) {}
    std::uint32_t& At(int x, int y) { return Pixels[std::size_t(y) * std::size_t(Width) + std::size_t(x)]; }
    std::uint32_t At(int x, int y) const { return Pixels[std::size_t(y) * std::size_t(Width) + std::size_t(x)]; }

    // PNG files. All throw an error that names the file.
    static Picture Load(const std::filesystem::path& file);
    static Picture FromPng(std::string_view bytes, const std::string& name);
    void Save(const std::filesystem::path& file) const;
};

// Pixels of a picture, from its upper left corner.
struct PixelArea {
    int X = 0, Y = 0, Width = 0, Height = 0;
    void Enclose(const PixelArea& other);
};

enum class TextureFilter { Point, Bilinear };
enum class TextureWrap { Clamp, Repeat };

// A picture on a surface, or a surface to draw into. Texture coordinates grow upwards from the lower left corner.
class Texture : public GraphicsResource {
public:
    std::string Name;
    TextureFilter Filter = TextureFilter::Bilinear;
    TextureWrap Wrap = TextureWrap::Clamp;
    bool Mipmaps = false;  // for what is seen much smaller than it is

    explicit Texture(Picture picture) : _picture(std::move(picture)), _width(_picture.Width), _height(_picture.Height) {}

    // A render target; its pixels exist on the GPU only. More than one sample turns multisampling on.
    static std::shared_ptr<Texture> ToDrawInto(int width, int height, int samples = 0);
    // A depth target, as for a shadow map.
    static std::shared_ptr<Texture> ForShadows(int width, int height);
    static std::shared_ptr<Texture> FromFile(const std::filesystem::path& file);
    static std::shared_ptr<Texture> FromPng(std::string_view bytes, const std::string& name);
    static std::shared_ptr<Texture> Load(Assets& assets, const std::string& path);  // a PNG file or an SVG drawing

    int Width() const { return _width; }
    int Height() const { return _height; }
    bool IsDrawnInto() const { return _picture.Pixels.empty(); }
    bool IsDepth() const { return _isDepth; }
    int Samples() const { return _samples; }

    // Call Changed() after drawing into it, or AreaChanged() if only a part of it has.
    Picture& GetPicture() { return _picture; }
    const Picture& GetPicture() const { return _picture; }
    void AreaChanged(const PixelArea& area);
    // Called before a changed picture is uploaded. Who draws only then spares the frames that nobody sees.
    std::function<void()> Complete;
    auto TakeChangesSince(long revision) const { return _changes.Take(revision, Revision()); }

private:
    Texture(int width, int height) : _width(width), _height(height) {}
    Picture _picture;
    int _width, _height, _samples = 0;
    bool _isDepth = false;
    mutable ChangeLog<PixelArea> _changes;
};
