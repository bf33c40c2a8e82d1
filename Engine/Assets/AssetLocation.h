#pragma once
#include <string>

// Where an asset is loaded from.
struct AssetLocation {
    std::string Id;              // a path or a URL
    bool IsAssetBundle = false;  // not shipped with the application
    std::string BundleName;
};
