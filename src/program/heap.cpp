#include "program/heap.h"

#include <cstdlib>
#include <malloc.h>
#include <sys/mman.h>
#include <unistd.h>

void PrepareHeap() {
    constexpr int stretch = 64 << 20;  // addresses only: a page counts once it is used
    constexpr int largeBlock = 1 << 20;
    mallopt(M_ARENA_MAX, 1);  // or each decoding thread would keep a heap of its own
    mallopt(M_TRIM_THRESHOLD, 2 * stretch);

    // The heap grows by the stretch with the next block that does not fit into it.
    mallopt(M_MMAP_THRESHOLD, stretch / 2);
    mallopt(M_TOP_PAD, stretch);
    auto* begin = static_cast<char*>(sbrk(0));
    void* volatile block = malloc(stretch / 4);
    const auto* end = static_cast<char*>(sbrk(0));
    madvise(begin, end - begin, MADV_HUGEPAGE);
    free(block);

    mallopt(M_TOP_PAD, largeBlock);
    mallopt(M_MMAP_THRESHOLD, largeBlock);
}
