#pragma once
#include <cstddef>
#include <stdexcept>
#include <string_view>

#include <fmt/format.h>

// What a picture or a sound may take up once it is decoded. Without a limit a file of a few kilobytes could fill the memory.
constexpr std::size_t MostDecodedBytes = 64 << 20;

// For a picture, before anything is allocated for it. Takes whatever size a file may name.
inline void CheckDecodedSize(std::string_view name, double width, double height, int bytesPerPixel = 4) {
    if (!(width * height * bytesPerPixel <= double(MostDecodedBytes)))
        throw std::runtime_error(fmt::format("{}: {:.0f} x {:.0f} pixels are too many", name, width, height));
}
