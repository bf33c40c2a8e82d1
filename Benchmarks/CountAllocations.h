// Counts what each thread allocates: sound plays on one of its own. For the program's one source file.
#pragma once
#include <cstdlib>
#include <new>

static thread_local long allocations = 0;

void* operator new(std::size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }
