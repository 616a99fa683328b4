// Counts how often memory is asked for. For one source file of a test or of a figure program: it replaces the
// program's own operators.
#pragma once
#include <cstdlib>
#include <new>

inline thread_local long allocated = 0; // by this thread

// Not inline: the compiler would take the pairs apart and warn.
[[gnu::noinline]] void* operator new(std::size_t size) {
    ++allocated;
    if (void* memory = std::malloc(size ? size : 1))
        return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void* operator new(std::size_t size, const std::nothrow_t&) noexcept {
    ++allocated;
    return std::malloc(size ? size : 1);
}
[[gnu::noinline]] void operator delete(void* memory) noexcept {
    std::free(memory);
}
[[gnu::noinline]] void operator delete(void* memory, std::size_t) noexcept {
    std::free(memory);
}
