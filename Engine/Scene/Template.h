// An object with its components and everything below it, in a file, to make objects from.
#pragma once
#include "Records/Json.h"

#include <memory>

class Assets;

struct Template {
    static std::shared_ptr<Template> Load(Assets& assets, const std::string& path);

    std::string File;
    Json Content;
    // The models and templates that it places. They are loaded with it, and so on the same thread.
    std::vector<std::shared_ptr<void>> Parts{};
};
