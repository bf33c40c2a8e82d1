#pragma once
#include <cstddef>

// What a picture or a sound may take up once it is decoded. Without a limit a file of a few kilobytes could fill the memory.
constexpr std::size_t MostDecodedBytes = 64 << 20;
