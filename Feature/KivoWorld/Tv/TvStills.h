#pragma once
#include "Inventory/IInventorySpriteRegistry.h"
#include "Tv/ITvImageCatalog.h"

#include <functional>

// The pictures of one show, which take turns on a screen.
struct TvStills {
    using Handles = std::vector<InventorySpriteHandle>;

    // All of them in their order, or none when one fails or the token is cancelled. The loader is used only before the first
    // wait.
    static Task<Handles> LoadAllAsync(IRemoteSpriteLoader& loader, const TvImageUrls& urls, const CancelToken& token);
    // Shows the first at once, and goes round until it is cancelled. There must be at least one.
    static Task<> CycleAsync(Handles stills, std::function<void(const Sprite&)> show, CancelToken token);
    static void Release(Handles& stills) { stills.clear(); }
};
