/*
 * Reads pictures by name on first request and keeps them in a map; an SVG file is drawn into a
 * texture, while others are loaded directly.
 */
#include "Elements/ElementImages.h"

#include "Assets/Assets.h"
#include "Display/SvgPicture.h"
#include "Logging/Log.h"

namespace {

constexpr float DrawingScale = 4;  // enough for an icon at its own size on the sharpest phones

std::shared_ptr<Texture> Draw(const std::string& path) {
    auto texture = std::make_shared<Texture>(LoadSvg(path, DrawingScale));
    texture->Mipmaps = true;
    return texture;
}

}  // namespace

std::shared_ptr<const Texture> ElementImages::Find(const std::string& name) {
    const auto known = _images.find(name);
    if (known != _images.end()) return known->second;
    // The entry exists before loading starts, so a failure leaves a null picture that later calls
    // return.
    auto& image = _images[name];
    try {
        image = name.ends_with(".svg") ? Draw(_assets.PathOf(name)) : Texture::FromFile(_assets.PathOf(name));
    } catch (const std::exception& error) { Log::Assets().Error(error.what()); }
    return image;
}
