/*
 * Brings an asset into memory on the thread pool and lets all who ask for the same key wait for
 * one task. Share looks in memory first, then among the running loads, and only then starts Run,
 * which has Fetch turn a URL into a local file before it reads. Cancelling ends a caller's wait,
 * not the load.
 */
#include "Assets/AssetLoader.h"

#include "Loop/ThreadPool.h"
#include "Storage/Files.h"
#include "Storage/Folders.h"
#include "Web/WebClient.h"

#include <fmt/format.h>

namespace {

bool IsUrl(const std::string& location) { return location.contains("://"); }

// The URL comes from outside, so only its extension, by which assets tell their format, goes into the name.
std::string DownloadName(const std::string& url) {
    // The query is cut off to find the extension, but the hash covers the whole URL:
    // "song.ogg?v=2" and "song.ogg?v=3" both end in .ogg and get different names.
    const std::filesystem::path path = url.substr(0, url.find_first_of("?#"));
    return fmt::format("{:016x}{}", std::hash<std::string>()(url), path.extension().string());
}

}  // namespace

AssetLoader::AssetLoader(Assets& assets, ThreadPool& pool, WebClient& web, const Folders& folders)
    : _assets(assets), _pool(pool), _web(web), _folders(folders) {}

Task<std::shared_ptr<void>> AssetLoader::Share(Assets::Key key, Read read, CancelToken token) {
    token.ThrowIfCancelled();
    if (auto asset = _assets.Find(key)) co_return asset;
    const auto running = _running.find(key);
    const auto load = running != _running.end() ? running->second : Run(key, read);
    // A load that is done by now has already erased its key. Storing it here would keep the
    // finished task, and the asset in it, for good.
    if (!load.IsDone()) _running.try_emplace(key, load);
    const Loaded loaded = co_await load.Until(token);
    if (loaded.Failure) std::rethrow_exception(loaded.Failure);
    co_return loaded.Asset;
}

Task<AssetLoader::Loaded> AssetLoader::Run(Assets::Key key, Read read) {
    Loaded loaded;
    try {
        const std::string path = IsUrl(key.second) ? co_await Fetch(key.second) : key.second;
        // Chosen when the job is handed over, so a boost that comes later doesn't move it.
        const auto priority = _boosts > 0 ? JobPriority::High : JobPriority::Normal;
        loaded.Asset = co_await _pool.Run([assets = &_assets, read, path] { return read(*assets, path); }, priority);
    } catch (...) { loaded.Failure = std::current_exception(); }
    // Erased after a failure as well, so that the next request tries again.
    _running.erase(key);
    co_return loaded;
}

Task<std::string> AssetLoader::Fetch(std::string url) {
    // The file may have been deleted since, and then it is fetched anew.
    if (_fetched.contains(url) && _assets.Has(_fetched[url])) co_return _fetched[url];
    const std::string source = TransformLocation ? TransformLocation({.Id = url, .IsAssetBundle = true}) : url;
    // Made absolute, since Assets would look for a relative path below its own folder.
    if (!IsUrl(source)) co_return std::filesystem::absolute(source).string();

    // Bound to the life of the loader and not to a caller's token, because several callers may be
    // waiting for it.
    auto response = co_await _web.Send({.Url = source}, GetLife()->Ended);
    if (response.Outcome != WebOutcome::Success) throw AssetError(url + ": " + response.Error);
    const auto file = std::filesystem::absolute(_folders.Cache / "Downloads" / DownloadName(url));
    co_await _pool.Run([file, bytes = std::move(response.Body)] { WriteFile(file, bytes); });
    co_return _fetched[url] = file.string();
}
