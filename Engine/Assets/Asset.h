// What a component or a record keeps of an asset: written in files as its path, and loaded with whatever refers to it.
#pragma once
#include "Assets/Assets.h"
#include "Records/JsonForm.h"

template <class T>
class Asset {
public:
    Asset() = default;
    Asset(std::shared_ptr<T> asset, std::string path = {}) : _asset(std::move(asset)), _path(std::move(path)) {}

    explicit operator bool() const { return _asset != nullptr; }
    T& operator*() const { return *_asset; }
    T* operator->() const { return _asset.get(); }
    const std::shared_ptr<T>& Share() const { return _asset; }
    const std::string& Path() const { return _path; }
    bool operator==(const Asset&) const = default;

private:
    std::shared_ptr<T> _asset;
    std::string _path;
};

// Where references in an authored file are looked up.
struct AssetReading {
    explicit AssetReading(Assets& assets) : Files(assets) {}
    virtual ~AssetReading() = default;
    static AssetReading& Of(const JsonPlace& place);

    Assets& Files;
};

template <class T>
struct JsonForm<Asset<T>> {
    static void Read(const Json& json, Asset<T>& value, const JsonPlace& place) {
        value = {};
        std::string path;
        ReadScalar(json, path, place);
        if (path.empty()) return;
        auto& files = AssetReading::Of(place).Files;
        try {
            value = {files.Load<T>(path), path};
        } catch (const AssetError& error) { throw JsonError(place.Path() + ": " + error.what()); }
    }
    static Json Write(const Asset<T>& value, Dialect) { return value.Path(); }
};
