#pragma once
#include <string_view>

struct Picture;

// A picture in square ASTC blocks, with its top row first and its colors not multiplied by alpha.
struct AstcImage {
    static constexpr std::size_t BlockBytes = 16;

    int Width = 0, Height = 0, BlockEdge = 0;
    std::string_view Blocks;

    std::size_t ExpectedBytes() const { return BlockBytes * BlocksAlong(Width) * BlocksAlong(Height); }
    Picture Unpack() const;  // throws std::runtime_error

private:
    std::size_t BlocksAlong(int pixels) const { return std::size_t((pixels + BlockEdge - 1) / BlockEdge); }
};
