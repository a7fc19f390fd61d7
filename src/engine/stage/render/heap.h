#pragma once

// How the program gets its memory. Fresh memory is expensive: the system hands it out in 4 KB pages, each with a page
// fault. A software driver keeps the textures in the heap, too.

// Call this first in a program that must start quickly and run evenly. After this call the heap is one stretch of 2 MB
// pages, where the system has them, which all threads reuse. A large block that finds no room there is mapped by
// itself, and returned to the system when it is freed.
void PrepareHeap();

// Returns the gaps in the heap to the system. Call this before a block that is too large for the heap, or the program
// holds both.
void ReturnHeapGaps();
