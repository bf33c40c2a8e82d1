#pragma once
#include <filesystem>
#include <optional>
#include <string>

// Where an asset is loaded from.
struct AssetLocation {
    std::string Id;  // a path or a URL
    bool IsAssetBundle = false;
    std::string BundleName;
};

// Loads remote asset bundles from a folder of prefetched files when they are there.
class AssetBundleCache {
public:
    explicit AssetBundleCache(std::filesystem::path cacheFolder) : _cacheFolder(std::move(cacheFolder)) {}

    void Initialize(const std::optional<std::string>& cachePath);
    const std::filesystem::path& PrefetchedBundleCachePath() const { return _prefetched ? *_prefetched : _cacheFolder; }
    std::string ResolveBundleSource(const AssetLocation& location) const;

private:
    const std::filesystem::path _cacheFolder;
    std::optional<std::filesystem::path> _prefetched;
};
