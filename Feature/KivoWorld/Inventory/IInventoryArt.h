// From an item to the pixels of its picture.
#pragma once
#include "Inventory/OwnedItemVariant.h"
#include "Tasks/Task.h"

#include <vector>

class Texture;
struct ItemSprite;

// Where the day's item pictures are.
class IInventorySpriteCatalog {
public:
    virtual ~IInventorySpriteCatalog() = default;
    virtual void SetEntries(const std::vector<ItemSprite>& sprites) = 0;
    // The picture that matches most of the descriptors, and names none that isn't asked for.
    virtual std::optional<std::string> TryResolveUrl(const std::string& itemKey,
                                                     const OwnedItemVariant::DescriptorMap& descriptors) const = 0;
};

// Downloaded pictures, kept from one launch to the next. All file work happens on other threads, and its errors are logged.
class ISpriteFileCache {
public:
    virtual ~ISpriteFileCache() = default;
    virtual void Delete(const std::string& url) = 0;
    virtual Task<std::optional<std::string>> ReadAsync(std::string url) = 0;
    virtual void Write(const std::string& url, std::string bytes) = 0;
};

class ITextureDecoder {
public:
    virtual ~ITextureDecoder() = default;
    // Null, and logged, for bytes that are no picture.
    virtual Task<std::shared_ptr<Texture>> DecodeAsync(std::string bytes) = 0;
    // The formats that the backend should send, the best first.
    virtual std::vector<std::string> SupportedFormats() const = 0;
};
