/*
 * Turns the untyped context of a JSON place back into the AssetReading that it must point to.
 */
#include "Assets/Asset.h"

AssetReading& AssetReading::Of(const JsonPlace& place) {
    if (!place.Context) throw JsonError(place.Path() + ": only files under Assets/ can refer to others");
    return *static_cast<AssetReading*>(place.Context);
}
