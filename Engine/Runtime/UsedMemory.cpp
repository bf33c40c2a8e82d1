#include "Runtime/UsedMemory.h"

#include <array>
#include <cstdlib>
#include <cstring>

#include <fcntl.h>
#include <unistd.h>

// Without a stream, which would allocate: this is asked once a second. The pages in use are the file's second number.
std::int64_t UsedMemory() {
    const int file = open("/proc/self/statm", O_RDONLY | O_CLOEXEC);
    if (file < 0) return 0;
    std::array<char, 128> text{};
    const bool isRead = read(file, text.data(), text.size() - 1) > 0;
    close(file);
    const char* second = isRead ? std::strchr(text.data(), ' ') : nullptr;
    return second ? std::strtoll(second, nullptr, 10) * sysconf(_SC_PAGESIZE) : 0;
}
