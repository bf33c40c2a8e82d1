#pragma once
#include <string>
#include <vector>

struct ItemSprite;

// The picture formats that this device can show, the best first.
class ITextureDecoder {
public:
    virtual ~ITextureDecoder() = default;
    virtual std::vector<std::string> SupportedFormats() const = 0;
};

// Where the day's item pictures are.
class IInventorySpriteCatalog {
public:
    virtual ~IInventorySpriteCatalog() = default;
    virtual void SetEntries(const std::vector<ItemSprite>& sprites) = 0;
};
