#pragma once
#include <cstddef>

// No answer and no socket message may be larger, packed or unpacked: all of it is kept in memory.
inline constexpr std::size_t LargestWebMessage = std::size_t(64) << 20;
