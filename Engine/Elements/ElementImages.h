// The pictures that sheets name, each read from its file once.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>

class Assets;
class Texture;

class ElementImages {
public:
    explicit ElementImages(Assets& assets) : _assets(assets) {}

    // Nothing for a file that can't be read; that is reported once.
    std::shared_ptr<const Texture> Find(const std::string& name);

private:
    Assets& _assets;
    std::map<std::string, std::shared_ptr<const Texture>, std::less<>> _images;
};
