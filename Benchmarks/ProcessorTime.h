#pragma once
#include <ctime>

// Of this thread, so that other threads and programs don't count.
inline double ProcessorMilliseconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}
