// How the program takes memory from the system.
#pragma once
#include <cstdlib>
#include <fstream>
#include <malloc.h>
#include <string>
#include <unistd.h>

// Half of the time to the first picture went into fetching memory in pages of 4 kB. The allocator asks for
// large ones only when it is told before the program begins, so the program begins anew. `words` are main's.
inline void TakeLargePages(char** words) {
    constexpr char Key[] = "GLIBC_TUNABLES";
    std::string offer;
    std::getline(std::ifstream("/sys/kernel/mm/transparent_hugepage/enabled"), offer);
    if (std::getenv(Key) || offer.find("[madvise]") == offer.npos)
        return;
    setenv(Key, "glibc.malloc.hugetlb=1", 1);
    execv("/proc/self/exe", words); // comes back only where that is not allowed
}

// Pictures and meshes that are done with go back to the system at once. Left to itself, the allocator learns
// from the first of them to keep such blocks, and a race takes some 30 MB more. What every frame takes and
// frees stays at hand, else each frame would fetch it anew. To be called before anything is built.
inline void ReturnLargeBlocks() {
    mallopt(M_ARENA_MAX, 1); // what a thread has built and freed serves the next one: 50 MB less for a race
    mallopt(M_MMAP_THRESHOLD, 4 << 20);
    mallopt(M_TRIM_THRESHOLD, 64 << 20);
}
