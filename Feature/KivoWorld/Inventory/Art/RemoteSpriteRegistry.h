#pragma once
#include "Inventory/IInventoryArt.h"
#include "Inventory/IInventorySpriteRegistry.h"

class Clocks;
class WebClient;

// Loads each picture once, however many ask for it: from the disk cache, or else from the network. A load goes on when one of
// its waiters cancels, and a failed one leaves nothing behind.
class RemoteSpriteRegistry final : public IInventorySpriteRegistry, public IRemoteSpriteLoader, public Living {
public:
    RemoteSpriteRegistry(const IInventorySpriteCatalog& catalog, ITextureDecoder& decoder, ISpriteFileCache& cache,
                         WebClient& web, const Clocks& clocks)
        : _catalog(catalog), _decoder(decoder), _cache(cache), _web(web), _clocks(clocks) {}

    using IInventorySpriteRegistry::ResolveSpriteAsync;
    Task<InventorySpriteHandle> ResolveSpriteAsync(std::string itemKey, OwnedItemVariant::DescriptorMap descriptors,
                                                   CancelToken token) override;
    Task<InventorySpriteHandle> LoadAsync(std::string url, CancelToken token) override;

private:
    Task<InventorySpriteHandle> LoadSpriteAsync(std::string url);
    Task<std::shared_ptr<Texture>> FetchTextureAsync(std::string url);
    Task<std::optional<std::string>> DownloadAsync(std::string url);

    const IInventorySpriteCatalog& _catalog;
    ITextureDecoder& _decoder;
    ISpriteFileCache& _cache;
    WebClient& _web;
    const Clocks& _clocks;
    std::map<std::string, Task<InventorySpriteHandle>> _loads;  // those that are still running
    std::map<std::string, std::weak_ptr<Sprite>> _sprites;
};
