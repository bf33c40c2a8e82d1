#pragma once
#include "Assets/AssetLocation.h"

#include <filesystem>
#include <optional>
#include <string>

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
