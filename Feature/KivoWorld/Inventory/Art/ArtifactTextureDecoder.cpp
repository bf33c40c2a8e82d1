/*
 * Turns the bytes of a picture into a texture, taking ASTC by its leading magic and treating
 * everything else as PNG. Both paths check the size in the header before pixels are unpacked.
 * Unreadable input ends as a log entry and a null texture, empty input as null alone.
 */
#include "Inventory/Art/ArtifactTextureDecoder.h"

#include "Display/Astc.h"
#include "Display/Texture.h"
#include "Foundation/KivoWorldLog.h"

#include <algorithm>

#include <fmt/format.h>

namespace {

constexpr std::string_view AstcMagic = "\x13\xab\xa1\x5c";
constexpr std::size_t AstcHeaderBytes = 16;
constexpr int AstcBlockEdges[] = {4, 5, 6, 8, 10, 12};
// A PNG opens with an 8-byte signature, then the length and type of its first chunk at 4 bytes
// each. So the width lies at 8 + 4 + 4 = 16, and the height 4 bytes further on.
constexpr std::size_t PngWidthOffset = 16, PngHeightOffset = 20;

// Plain char may be signed: without the cast, a byte of 0xff would read as -1 and spoil the shifts
// and ors built on this.
int ByteAt(std::string_view bytes, std::size_t offset) { return static_cast<unsigned char>(bytes[offset]); }

// Lowest byte first, so 00 02 00 reads as 512. The largest result is 16777215, which keeps the int
// positive and the later casts to unsigned exact.
int Read24(std::string_view bytes, std::size_t offset) {
    return ByteAt(bytes, offset) | ByteAt(bytes, offset + 1) << 8 | ByteAt(bytes, offset + 2) << 16;
}

std::uint32_t ReadBigEndian32(std::string_view bytes, std::size_t offset) {
    std::uint32_t value = 0;
    for (std::size_t i = 0; i < 4; ++i) value = value << 8 | std::uint32_t(ByteAt(bytes, offset + i));
    return value;
}

bool IsValidSize(std::uint32_t width, std::uint32_t height) {
    return std::min(width, height) > 0 && std::max(width, height) <= ArtifactTextureDecoder::MaxEdge;
}

std::optional<AstcImage> TryReadAstc(std::string_view bytes, std::string& problem) {
    const auto fail = [&problem](std::string reason) {
        problem = std::move(reason);
        return std::nullopt;
    };
    // Must come first, because the reads below go up to offset 15 without a check of their own.
    if (bytes.size() < AstcHeaderBytes) return fail("the file is shorter than an .astc header");
    const int blockWidth = ByteAt(bytes, 4), blockHeight = ByteAt(bytes, 5), blockDepth = ByteAt(bytes, 6);
    const int width = Read24(bytes, 7), height = Read24(bytes, 10), depth = Read24(bytes, 13);
    if (blockDepth != 1 || depth != 1)
        return fail(fmt::format("{}x{}x{} in {}x{}x{} blocks is not a 2D image", width, height, depth, blockWidth, blockHeight,
                                blockDepth));
    if (blockWidth != blockHeight || std::ranges::count(AstcBlockEdges, blockWidth) == 0)
        return fail(fmt::format("{}x{} blocks have no Engio texture format", blockWidth, blockHeight));
    if (!IsValidSize(std::uint32_t(width), std::uint32_t(height))) return fail(fmt::format("invalid size {}x{}", width, height));

    const AstcImage image{width, height, blockWidth, bytes.substr(AstcHeaderBytes)};
    // The match must be exact, so cut-off files and files with extra bytes are both refused. An
    // ASTC block takes 16 bytes: 512x512 in 8x8 blocks is 64 * 64 * 16 = 65536.
    if (image.Blocks.size() == image.ExpectedBytes()) return image;
    return fail(fmt::format("the file holds {} bytes of blocks, expected {} for {}x{}", image.Blocks.size(),
                            image.ExpectedBytes(), width, height));
}

std::shared_ptr<Texture> DecodeAstc(std::string_view bytes) {
    std::string problem;
    const auto image = TryReadAstc(bytes, problem);
    if (!image) {
        KivoWorldLog.Error("Could not read an ASTC artifact: " + problem);
        return nullptr;
    }
    try {
        return std::make_shared<Texture>(image->Unpack());
    } catch (const std::exception& failure) {
        KivoWorldLog.Error(std::string("Could not upload an ASTC artifact: ") + failure.what());
        return nullptr;
    }
}

// A few bytes can claim gigabytes of pixels, so the size in the header is checked first.
std::shared_ptr<Texture> TryDecodePng(std::string_view bytes) {
    if (bytes.size() < PngHeightOffset + 4) return nullptr;
    if (!IsValidSize(ReadBigEndian32(bytes, PngWidthOffset), ReadBigEndian32(bytes, PngHeightOffset))) return nullptr;
    try {
        return Texture::FromPng(bytes, "artifact");
    } catch (const std::runtime_error&) { return nullptr; }
}

}  // namespace

Task<std::shared_ptr<Texture>> ArtifactTextureDecoder::DecodeAsync(std::string bytes) {
    if (bytes.empty()) co_return nullptr;
    if (bytes.starts_with(AstcMagic)) co_return DecodeAstc(bytes);
    auto texture = TryDecodePng(bytes);
    if (!texture) KivoWorldLog.Error("Could not decode an artifact as PNG");
    co_return texture;
}
