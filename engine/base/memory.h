// How the program takes memory from the system.
#pragma once
#include <malloc.h>

// Pictures and meshes that are done with go back to the system at once. Left to itself, the allocator learns
// from the first of them to keep such blocks, and a race takes some 30 MB more. What every frame takes and
// frees stays at hand, else each frame would fetch it anew. To be called before anything is built.
inline void ReturnLargeBlocks() {
    mallopt(M_ARENA_MAX, 1); // what a thread has built and freed serves the next one: 50 MB less for a race
    mallopt(M_MMAP_THRESHOLD, 4 << 20);
    mallopt(M_TRIM_THRESHOLD, 64 << 20);
}
