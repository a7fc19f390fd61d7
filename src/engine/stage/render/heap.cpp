#include "program/heap.h"

#include <cstdlib>
#include <malloc.h>
#include <sys/mman.h>
#include <unistd.h>

void PrepareHeap() {
    constexpr int stretch = 128 << 20;      // the game's data and the textures' budget; a page counts once it is used
    constexpr int largestBlock = 32 << 20;  // the highest threshold that the allocator accepts
    mallopt(M_ARENA_MAX, 1);                // or each decoding thread would keep a heap of its own
    mallopt(M_TRIM_THRESHOLD, 2 * stretch);

    // The heap grows by the stretch with the next block that does not fit into it.
    mallopt(M_MMAP_THRESHOLD, largestBlock);
    mallopt(M_TOP_PAD, stretch - largestBlock / 2);
    auto* begin = static_cast<char*>(sbrk(0));
    void* volatile block = malloc(largestBlock / 2);
    const auto* end = static_cast<char*>(sbrk(0));
    madvise(begin, end - begin, MADV_HUGEPAGE);
    free(block);

    // If large blocks could extend it further, the gaps between them would add up over the hours.
    constexpr int largeBlock = 256 << 10;
    mallopt(M_MMAP_THRESHOLD, largeBlock);
    mallopt(M_TOP_PAD, largeBlock);
}
