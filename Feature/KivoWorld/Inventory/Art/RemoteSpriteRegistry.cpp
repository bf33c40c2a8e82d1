/*
 * Resolves an item to an address and loads its sprite through three stages: sprites still in use,
 * loads still running, then a fetch from disk or network. LoadAsync does the sharing,
 * LoadSpriteAsync owns one load and updates both maps at its end, and FetchTextureAsync tries the
 * disk before DownloadAsync. The maps have no lock, so calls and resumed coroutines must stay on
 * one thread.
 */
#include "Inventory/Art/RemoteSpriteRegistry.h"

#include "Display/Sprite.h"
#include "Display/Texture.h"
#include "Foundation/KivoWorldLog.h"
#include "Foundation/Stopwatch.h"
#include "Foundation/TaskFailures.h"
#include "Records/TextCase.h"
#include "Web/WebClient.h"

#include <fmt/format.h>

namespace {

constexpr int DownloadTimeoutSeconds = 30;

bool IsHttpUrl(const std::string& url) {
    const auto scheme = LowerCase(url.substr(0, url.find("://")));
    return scheme == "http" || scheme == "https";
}

}  // namespace

Task<InventorySpriteHandle> RemoteSpriteRegistry::ResolveSpriteAsync(std::string itemKey,
                                                                     OwnedItemVariant::DescriptorMap descriptors,
                                                                     CancelToken token) {
    // An item without an address becomes an empty one, which LoadAsync answers with null.
    return LoadAsync(_catalog.TryResolveUrl(itemKey, descriptors).value_or(""), std::move(token));
}

Task<InventorySpriteHandle> RemoteSpriteRegistry::LoadAsync(std::string url, CancelToken token) {
    if (Ended().IsCancelled() || url.empty()) co_return nullptr;
    if (auto sprite = _sprites[url].lock()) co_return sprite;
    const auto running = _loads.find(url);
    const auto load = running != _loads.end() ? running->second : LoadSpriteAsync(url);
    // A load can finish before it gets here, and has then already erased its entry. Storing it now
    // would leave a finished task in the map for good.
    if (!load.IsDone()) _loads.try_emplace(url, load);
    // The token ends only this wait, not the shared load. A cancelled caller gets null just as
    // after a failure, so it must check its own token to tell them apart.
    co_return (co_await Quietly(load.Until(token))).value_or(nullptr);
}

Task<InventorySpriteHandle> RemoteSpriteRegistry::LoadSpriteAsync(std::string url) {
    const auto texture = co_await LoggingFailure(FetchTextureAsync(url), fmt::format("Failed to load sprite from ({})", url));
    InventorySpriteHandle sprite;
    if (texture && !Ended().IsCancelled()) sprite = std::make_shared<Sprite>(texture);
    _loads.erase(url);
    // Only a weak reference stays, so the sprite lives as long as someone holds it. After a
    // failure the entry is empty, and the next request tries again.
    _sprites[url] = sprite;
    co_return sprite;
}

Task<std::shared_ptr<Texture>> RemoteSpriteRegistry::FetchTextureAsync(std::string url) {
    if (auto cached = co_await _cache.ReadAsync(url)) {
        KivoWorldLog.Info(fmt::format("Loaded cached sprite ({}): {} bytes", url, cached->size()));
        if (auto texture = co_await _decoder.DecodeAsync(std::move(*cached))) co_return texture;
        KivoWorldLog.Error("Cached sprite (" + url + ") did not decode, downloading it again");
        // SpriteFileCache does not overwrite an existing file, so without this the new download
        // could not replace the broken one.
        _cache.Delete(url);
    }
    auto bytes = co_await DownloadAsync(url);
    if (!bytes) co_return nullptr;
    // Decodes a copy, because the bytes are still needed for the cache. They are written only once
    // they have proved to decode.
    auto texture = co_await _decoder.DecodeAsync(*bytes);
    if (texture)
        _cache.Write(url, std::move(*bytes));
    else
        KivoWorldLog.Error("Failed to decode sprite (" + url + ")");
    co_return texture;
}

Task<std::optional<std::string>> RemoteSpriteRegistry::DownloadAsync(std::string url) {
    Stopwatch stopwatch(_clocks);
    stopwatch.Restart();
    WebResponse response;
    if (IsHttpUrl(url))
        response = co_await _web.Send({.Url = url, .TimeoutSeconds = DownloadTimeoutSeconds}, Ended());
    else
        response.Error = "the address is neither http nor https";

    if (response.Outcome != WebOutcome::Success) {
        KivoWorldLog.Error(fmt::format("Failed to download sprite ({}): {}", url, response.Error));
        co_return std::nullopt;
    }
    if (response.Body.empty()) {
        KivoWorldLog.Error("Downloaded sprite (" + url + ") had no body");
        co_return std::nullopt;
    }
    KivoWorldLog.Info(
        fmt::format("Downloaded sprite ({}): {} bytes in {} ms", url, response.Body.size(), stopwatch.Milliseconds()));
    co_return std::move(response.Body);
}
