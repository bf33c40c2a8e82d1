/*
 * Decodes an ASTC image on the CPU into a picture whose colors are multiplied by their alpha. A
 * failing library call ends it with an exception.
 */
#include "Display/Astc.h"

#include "Assets/DecodedSize.h"
#include "Display/Texture.h"

#include <stdexcept>

#define ASTCENC_DYNAMIC_LIBRARY  // the shared library has C linkage
#include <astcenc.h>

namespace {

void CheckAstc(astcenc_error status) {
    if (status != ASTCENC_SUCCESS) throw std::runtime_error(astcenc_get_error_string(status));
}

std::uint32_t MultipliedByAlpha(std::uint32_t pixel) {
    const std::uint32_t alpha = pixel >> 24;
    // Adding 127 rounds to the nearest: 200 at alpha 128 gives 25727 / 255, which is 100.
    const auto channel = [&](int shift) { return ((pixel >> shift & 0xff) * alpha + 127) / 255 << shift; };
    return alpha << 24 | channel(16) | channel(8) | channel(0);
}

}  // namespace

Picture AstcImage::Unpack() const {
    // Comes before the picture is allocated from these measures.
    CheckDecodedSize("ASTC", Width, Height);
    astcenc_config config;
    const auto edge = unsigned(BlockEdge);
    CheckAstc(astcenc_config_init(ASTCENC_PRF_LDR, edge, edge, 1, ASTCENC_PRE_FASTEST, ASTCENC_FLG_DECOMPRESS_ONLY, &config));
    astcenc_context* made = nullptr;
    CheckAstc(astcenc_context_alloc(&config, 1, &made));
    // Frees the context on every way out, also when decoding throws.
    const std::unique_ptr<astcenc_context, decltype(&astcenc_context_free)> context(made, astcenc_context_free);

    Picture picture(Width, Height);
    void* pixels = picture.Pixels.data();
    astcenc_image target{unsigned(Width), unsigned(Height), 1, ASTCENC_TYPE_U8, &pixels};
    // Blue in the lowest byte and alpha in the highest, the layout in which MultipliedByAlpha
    // reads a pixel.
    const astcenc_swizzle blueFirst{ASTCENC_SWZ_B, ASTCENC_SWZ_G, ASTCENC_SWZ_R, ASTCENC_SWZ_A};
    const auto* blocks = reinterpret_cast<const std::uint8_t*>(Blocks.data());
    CheckAstc(astcenc_decompress_image(context.get(), blocks, Blocks.size(), &target, &blueFirst, 0));
    for (auto& pixel : picture.Pixels) pixel = MultipliedByAlpha(pixel);
    return picture;
}
