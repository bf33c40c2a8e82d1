// Settings and lists that are authored as JSON files: assets.Load<ShopCatalogue>("Shops/Cafe.json").
#pragma once
#include "Assets/Asset.h"
#include "Maths/MathsForms.h"
#include "Records/Record.h"

// Parses a JSON file into a new record. The AssetReading is passed along as context, so Asset
// fields load what they name while the record is being read. Errors in the JSON come out as
// AssetError with the file's path in front, while those of ReadBytes name it already and pass
// through.
template <class T>
std::shared_ptr<T> LoadRecord(Assets& assets, const std::string& path) {
    AssetReading reading(assets);
    auto record = std::make_shared<T>();
    try {
        ReadValue(Json::Parse(assets.ReadBytes(path)), *record, JsonPlace(Dialect::Authored, &reading));
    } catch (const JsonError& error) { throw AssetError(assets.PathOf(path) + ": " + error.what()); }
    return record;
}
