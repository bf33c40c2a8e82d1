#pragma once
#include "Inventory/IInventoryArt.h"

// Makes textures of PNG and ASTC files.
class ArtifactTextureDecoder final : public ITextureDecoder, public Living {
public:
    static constexpr std::uint32_t MaxEdge = 16384;

    Task<std::shared_ptr<Texture>> DecodeAsync(std::string bytes) override;
    // The display keeps its textures uncompressed. So ASTC, which is unpacked here when it comes, would gain nothing.
    std::vector<std::string> SupportedFormats() const override { return {"png"}; }
};
