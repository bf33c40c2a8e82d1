// Names an asset that is loaded only when somebody asks the AssetLoader for it. Files write it as a path or a URL.
#pragma once
#include "Records/JsonForm.h"

#include <string>

template <class T>
class AssetReference {
public:
    AssetReference() = default;
    explicit AssetReference(std::string location) : _location(std::move(location)) {}

    const std::string& RuntimeKey() const { return _location; }
    bool IsKeyValid() const { return !_location.empty(); }
    bool operator==(const AssetReference&) const = default;

private:
    std::string _location;
};

template <class T>
struct JsonForm<AssetReference<T>> {
    static void Read(const Json& json, AssetReference<T>& value, const JsonPlace& place) {
        std::string location;
        ReadScalar(json, location, place);
        value = AssetReference<T>(std::move(location));
    }
    static Json Write(const AssetReference<T>& value, Dialect) { return value.RuntimeKey(); }
};
