#include "Elements/ElementImages.h"

#include "Display/Texture.h"

std::shared_ptr<const Texture> ElementImages::Find(const std::string& name) {
    const auto known = _images.find(name);
    if (known != _images.end()) return known->second;
    return _images[name] = Texture::FromFile("Assets/" + name);
}
