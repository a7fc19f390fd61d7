#include "engine/stage/render/heap.h"

#include <cstdint>
#include <cstdlib>
#include <malloc.h>
#include <sys/mman.h>
#include <unistd.h>

#include "engine/stage/render/texture.h"

void PrepareHeap() {
    constexpr int gameData = 56 << 20;                   // the driver's own data included
    constexpr int stretch = Texture::budget + gameData;  // a page counts once it is used
    constexpr int largestBlock = 32 << 20;               // the highest threshold that the allocator accepts
    mallopt(M_ARENA_MAX, 1);                             // or each decoding thread would keep a heap of its own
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

void ReturnHeapGaps() {
    malloc_trim(SIZE_MAX / 2);  // the argument keeps the heap's length
}
