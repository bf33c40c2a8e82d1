// Files below the folder Assets/. What is loaded from them is shared by all who ask for the same path. Any thread may load.
#pragma once
#include <map>
#include <memory>
#include <mutex>
#include <stdexcept>
#include <string>
#include <typeindex>

// Names the file, and the place in it if there is one.
struct AssetError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// How long an asset stays in memory after its last holder has dropped it.
enum class Retain { UntilReleased, WhileHeld };

class Assets;
template <class T>
std::shared_ptr<T> LoadRecord(Assets& assets, const std::string& path);

class Assets {
public:
    using Key = std::pair<std::type_index, std::string>;

    explicit Assets(std::string folder = "Assets") : _folder(std::move(folder)) {}
    Assets(const Assets&) = delete;

    bool Has(const std::string& path) const;
    std::string ReadBytes(const std::string& path) const;
    // An absolute path, such as that of a download, stays as it is.
    std::string PathOf(const std::string& path) const { return path.starts_with('/') ? path : _folder + "/" + path; }

    // T has `static std::shared_ptr<T> Load(Assets& assets, const std::string& path)`.
    // A record needs none, but "Assets/RecordAsset.h" where it is loaded.
    template <class T>
    std::shared_ptr<T> Load(const std::string& path, Retain retain = Retain::UntilReleased) {
        const Key key(typeid(T), path);
        auto asset = Find(key);
        if (!asset) {
            if constexpr (requires { T::Load(*this, path); })
                asset = T::Load(*this, path);
            else
                asset = LoadRecord<T>(*this, path);
        }
        return std::static_pointer_cast<T>(Remember(key, std::move(asset), retain));
    }
    // Null if the asset isn't in memory.
    std::shared_ptr<void> Find(const Key& key) const;

    // Frees the assets that nobody holds. Each of the others is freed when its last holder drops it.
    void ReleaseUnused();

private:
    struct Entry {
        std::weak_ptr<void> Asset;
        std::shared_ptr<void> Retained;
    };
    // When two threads have loaded the same file, both get the first one's.
    std::shared_ptr<void> Remember(const Key& key, std::shared_ptr<void> asset, Retain retain);

    std::string _folder;
    mutable std::mutex _mutex;
    std::map<Key, Entry> _loaded;
};
