// Counts what the program asks of the heap. For one source file of a program.
#pragma once
#include <cstdlib>
#include <new>

inline thread_local long allocated = 0; // by this thread

void* operator new(std::size_t size) {
    ++allocated;
    if (void* memory = std::malloc(size))
        return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept {
    std::free(memory);
}
void operator delete(void* memory, std::size_t) noexcept {
    std::free(memory);
}
