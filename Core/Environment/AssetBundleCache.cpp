/*
 * Decides where an asset bundle is loaded from. Initialize sets the folder of prefetched files,
 * and ResolveBundleSource returns either the path of a matching file there or the location's Id
 * unchanged. It fetches nothing itself.
 */
#include "Environment/AssetBundleCache.h"

#include "Logging/Log.h"
#include "Records/TextCase.h"

namespace fs = std::filesystem;

void AssetBundleCache::Initialize(const std::optional<std::string>& cachePath) {
    // Reset first, so that a call without a usable path goes back to the constructor's folder
    // instead of keeping an earlier one.
    _prefetched.reset();
    if (!cachePath) {
        Log::Assets().Info("AssetBundleCache: no asset cache directory configured.");
        return;
    }
    Log::Assets().Info("Initialising Stashables cache to the custom cache path: " + *cachePath);
    if (std::error_code error; !fs::is_directory(*cachePath, error)) {
        Log::Assets().Error("Cache path directory doesn't exist: " + *cachePath + ".");
        return;
    }
    _prefetched = *cachePath;
    Log::Assets().Info("Initializing AssetBundle Cache to: " + *cachePath);
}

// The last part of the URL's path. It comes from outside, so nothing but a plain name may lead into the folder.
static std::string FileNameOf(std::string_view url) {
    url = url.substr(0, url.find_first_of("?#"));
    const auto host = url.find("://");
    const auto path = host == url.npos ? url.npos : url.find('/', host + 3);
    if (path == url.npos) return {};
    const auto name = url.substr(url.rfind('/') + 1);
    // The explicit length of 2 keeps the zero character in the set.
    const bool isPlain = name != "." && name != ".." && name.find_first_of(std::string_view("\\\0", 2)) == name.npos;
    return isPlain ? std::string(name) : std::string();
}

std::string AssetBundleCache::ResolveBundleSource(const AssetLocation& location) const {
    if (!location.IsAssetBundle) return location.Id;
    if (!EqualAnyCase(location.Id.substr(0, 4), "http")) {
        Log::Assets().Info("Loading bundle from local path: " + location.Id);
        return location.Id;
    }
    const std::string name = FileNameOf(location.Id);
    const fs::path local = PrefetchedBundleCachePath() / name;
    if (std::error_code error; !name.empty() && fs::is_regular_file(local, error)) {
        Log::Assets().Info("Loading bundle \"" + name + "\" from preloaded cache");
        return local.string();
    }
    Log::Assets().Error("Downloading bundle \"" + (location.BundleName.empty() ? location.Id : location.BundleName) +
                        "\" from remote, not present in local cache under " + local.string());
    return location.Id;
}
