/*
 * Reads files and keeps a table of what was loaded from them, guarded by one mutex. Entries refer
 * weakly to their assets, and a second, strong reference keeps those that are to stay until
 * ReleaseUnused. Loading itself happens outside the lock.
 */
#include "Assets/Assets.h"

#include <filesystem>
#include <fstream>
#include <sstream>

bool Assets::Has(const std::string& path) const { return std::filesystem::is_regular_file(PathOf(path)); }

std::string Assets::ReadBytes(const std::string& path) const {
    std::ifstream file(PathOf(path), std::ios::binary);
    std::ostringstream bytes;
    // Has rules out folders, which a stream may open. An empty file throws as well, since
    // inserting no characters counts as a failure.
    if (!Has(path) || !(bytes << file.rdbuf())) throw AssetError(PathOf(path) + ": can't be read");
    return std::move(bytes).str();
}

std::shared_ptr<void> Assets::Find(const Key& key) const {
    const std::lock_guard lock(_mutex);
    const auto found = _loaded.find(key);
    return found == _loaded.end() ? nullptr : found->second.Asset.lock();
}

std::shared_ptr<void> Assets::Remember(const Key& key, std::shared_ptr<void> asset, Retain retain) {
    const std::lock_guard lock(_mutex);
    auto& entry = _loaded[key];
    // A living asset from an earlier load wins, and the caller's own copy is dropped.
    if (auto earlier = entry.Asset.lock()) asset = std::move(earlier);
    entry.Asset = asset;
    // WhileHeld doesn't take away a strong reference that an earlier load has left.
    if (retain == Retain::UntilReleased) entry.Retained = asset;
    return asset;
}

void Assets::ReleaseUnused() {
    const std::lock_guard lock(_mutex);
    // Assets may be destroyed here under the lock, so their destructors must not call back into
    // this table. All are let go before the entries are checked, as one asset may hold another.
    for (auto& [key, entry] : _loaded) entry.Retained.reset();
    std::erase_if(_loaded, [](const auto& entry) { return entry.second.Asset.expired(); });
}
