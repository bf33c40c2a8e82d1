// Files below the folder Assets/. What is loaded from them is shared by all who ask for the same path.
#pragma once
#include <map>
#include <memory>
#include <stdexcept>
#include <string>
#include <typeindex>

// Names the file, and the place in it if there is one.
struct AssetError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

class Assets;
template <class T>
std::shared_ptr<T> LoadRecord(Assets& assets, const std::string& path);

class Assets {
public:
    explicit Assets(std::string folder = "Assets") : _folder(std::move(folder)) {}
    Assets(const Assets&) = delete;

    bool Has(const std::string& path) const;
    std::string ReadBytes(const std::string& path) const;
    std::string PathOf(const std::string& path) const { return _folder + "/" + path; }

    // T has `static std::shared_ptr<T> Load(Assets& assets, const std::string& path)`.
    // A record needs none, but "Assets/RecordAsset.h" where it is loaded.
    template <class T>
    std::shared_ptr<T> Load(const std::string& path) {
        const std::pair key(std::type_index(typeid(T)), path);
        if (const auto found = _loaded.find(key); found != _loaded.end()) return std::static_pointer_cast<T>(found->second);
        std::shared_ptr<T> made;
        if constexpr (requires { T::Load(*this, path); })
            made = T::Load(*this, path);
        else
            made = LoadRecord<T>(*this, path);
        _loaded.emplace(key, made);
        return made;
    }

    void ReleaseUnused();

private:
    std::string _folder;
    std::map<std::pair<std::type_index, std::string>, std::shared_ptr<void>> _loaded;
};
