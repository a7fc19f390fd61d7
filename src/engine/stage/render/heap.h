#pragma once

// Call this first in a program that must start quickly and run evenly. Fresh memory is expensive: the system hands it
// out in 4 KB pages, each with a page fault. After this call the heap is one stretch of 2 MB pages, where the system
// has them, which all threads reuse. A large block that finds no room there is mapped by itself, and returned to the
// system when it is freed.
void PrepareHeap();
