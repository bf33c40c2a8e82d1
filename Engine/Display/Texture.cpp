/*
 * Reads and writes PNG pictures through Cairo, and makes textures from files, bytes, drawings or a
 * mere size. PNG bytes pass a check of the size in their header before Cairo decodes them. The
 * result is painted into a Picture, so that whatever format Cairo chose ends up as ARGB32 without
 * gaps between the rows. Textures made from a size alone have no pixels in memory, which is how
 * IsDrawnInto knows them.
 */
#include "Display/Texture.h"

#include "Assets/Assets.h"
#include "Assets/DecodedSize.h"
#include "Display/SvgPicture.h"
#include "Storage/Files.h"

#include <algorithm>
#include <cstring>
#include <stdexcept>

#include <cairo.h>

namespace {

// On failure Cairo returns a surface in an error state rather than null, so Check asks for its
// status, and the destructor has something to release in either case.
struct CairoSurface {
    cairo_surface_t* Handle;
    ~CairoSurface() { cairo_surface_destroy(Handle); }
    void Check(const std::filesystem::path& file) const {
        if (const auto status = cairo_surface_status(Handle))
            throw std::runtime_error(file.string() + ": " + cairo_status_to_string(status));
    }
};

Picture PictureOf(const CairoSurface& read, const std::filesystem::path& file) {
    read.Check(file);
    Picture picture(cairo_image_surface_get_width(read.Handle), cairo_image_surface_get_height(read.Handle));
    const CairoSurface target{cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(picture.Pixels.data()),
                                                                  CAIRO_FORMAT_ARGB32, picture.Width, picture.Height,
                                                                  picture.Width * 4)};
    target.Check(file);
    auto* painter = cairo_create(target.Handle);
    cairo_set_source_surface(painter, read.Handle, 0, 0);
    // Replaces the target's pixels, alpha included, instead of blending with them.
    cairo_set_operator(painter, CAIRO_OPERATOR_SOURCE);
    cairo_paint(painter);
    cairo_destroy(painter);
    cairo_surface_flush(target.Handle);
    return picture;
}

// Cairo's reader calls this again and again. The view behind source shrinks from the front and so
// keeps the reading position. A request for more than is left, as in a file that was cut off,
// takes nothing and fails.
cairo_status_t TakeBytes(void* source, unsigned char* into, unsigned count) {
    auto& bytes = *static_cast<std::string_view*>(source);
    if (count > bytes.size()) return CAIRO_STATUS_READ_ERROR;
    std::memcpy(into, bytes.data(), count);
    bytes.remove_prefix(count);
    return CAIRO_STATUS_SUCCESS;
}

// The header, which comes first, has the size and how many bits a channel has.
void CheckPngSize(std::string_view bytes, const std::string& name) {
    if (!bytes.starts_with("\x89PNG") || bytes.size() < 25) throw std::runtime_error(name + ": not a PNG picture");
    // Reads four bytes, the highest first: 0, 0, 1, 44 give 1 * 256 + 44 = 300. The cast keeps
    // bytes above 127 from counting as negative.
    const auto number = [&](std::size_t at) {
        double value = 0;
        for (const char byte : bytes.substr(at, 4)) value = value * 256 + std::uint8_t(byte);
        return value;
    };
    CheckDecodedSize(name, number(16), number(20),
                     bytes[24] == 16 ? 16 : 4);  // Cairo may keep finer channels as floating-point numbers
}

}  // namespace

Picture Picture::Load(const std::filesystem::path& file) {
    const auto bytes = ReadFile(file);
    if (!bytes) throw std::runtime_error(file.string() + ": can't be read");
    return FromPng(*bytes, file);
}

Picture Picture::FromPng(std::string_view bytes, const std::string& name) {
    CheckPngSize(bytes, name);
    // The reader uses up this function's own copy of the view; the caller's stays whole.
    return PictureOf({cairo_image_surface_create_from_png_stream(TakeBytes, &bytes)}, name);
}

void Picture::Save(const std::filesystem::path& file) const {
    auto* pixels = reinterpret_cast<unsigned char*>(const_cast<std::uint32_t*>(Pixels.data()));  // only read
    const CairoSurface surface{cairo_image_surface_create_for_data(pixels, CAIRO_FORMAT_ARGB32, Width, Height, Width * 4)};
    surface.Check(file);
    if (const auto status = cairo_surface_write_to_png(surface.Handle, file.c_str()))
        throw std::runtime_error(file.string() + ": " + cairo_status_to_string(status));
}

std::shared_ptr<Texture> Texture::ToDrawInto(int width, int height, int samples) {
    std::shared_ptr<Texture> texture(new Texture(width, height));
    texture->_samples = samples;
    return texture;
}

std::shared_ptr<Texture> Texture::ForShadows(int width, int height) {
    auto texture = ToDrawInto(width, height);
    texture->_isDepth = true;
    return texture;
}

std::shared_ptr<Texture> Texture::FromFile(const std::filesystem::path& file) {
    auto texture = std::make_shared<Texture>(Picture::Load(file));
    texture->Name = file.stem().string();
    return texture;
}

std::shared_ptr<Texture> Texture::FromPng(std::string_view bytes, const std::string& name) {
    auto texture = std::make_shared<Texture>(Picture::FromPng(bytes, name));
    texture->Name = name;
    return texture;
}

std::shared_ptr<Texture> Texture::Load(Assets& assets, const std::string& path) {
    if (!path.ends_with(".svg")) return FromFile(assets.PathOf(path));
    auto texture = std::make_shared<Texture>(LoadSvg(assets.PathOf(path), 1));
    texture->Name = path;
    texture->Mipmaps = true;
    return texture;
}

void Texture::AreaChanged(const PixelArea& area) {
    // Comes first, so that the area is filed under the revision that holds after the change.
    Changed();
    _changes.Add(Revision(), area);
}

void PixelArea::Enclose(const PixelArea& other) {
    // The far edges are needed before X and Y move. X 2 with width 3 and X 4 with width 5 reach to
    // 9, which gives X 2 and width 7.
    const int right = std::max(X + Width, other.X + other.Width), bottom = std::max(Y + Height, other.Y + other.Height);
    X = std::min(X, other.X);
    Y = std::min(Y, other.Y);
    Width = right - X;
    Height = bottom - Y;
}
