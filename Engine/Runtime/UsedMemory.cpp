#include "Runtime/UsedMemory.h"

#include <fstream>

#include <unistd.h>

std::int64_t UsedMemory() {
    std::int64_t allPages = 0, usedPages = 0;
    std::ifstream("/proc/self/statm") >> allPages >> usedPages;
    return usedPages * sysconf(_SC_PAGESIZE);
}
