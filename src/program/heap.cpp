#include "program/heap.h"

#include <cstdlib>
#include <malloc.h>
#include <sys/mman.h>
#include <unistd.h>

void PrepareHeap() {
    constexpr int largestBlock = 32 << 20;  // the most that the allocator takes from its heap
    constexpr int stretch = 64 << 20;       // addresses only: a page counts once it is used
    mallopt(M_ARENA_MAX, 1);                // or each decoding thread would keep a heap of its own
    mallopt(M_MMAP_THRESHOLD, largestBlock);
    mallopt(M_TRIM_THRESHOLD, 2 * stretch);

    // The heap grows by the stretch with the next block that does not fit into it.
    mallopt(M_TOP_PAD, stretch);
    auto* begin = static_cast<char*>(sbrk(0));
    void* volatile block = malloc(largestBlock / 2);
    const auto* end = static_cast<char*>(sbrk(0));
    madvise(begin, end - begin, MADV_HUGEPAGE);
    free(block);

    // Later it grows in small steps. A map's ground would settle in a wide margin, and its pages would never be
    // returned.
    mallopt(M_TOP_PAD, 1 << 20);
}
