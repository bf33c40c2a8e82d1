#pragma once
#include <cstdint>

// Bytes of memory that the process uses now; 0 if the system doesn't tell.
std::int64_t UsedMemory();
