#pragma once

// Call this first in a program that must start quickly. Fresh memory is expensive: the system hands it out in 4 KB
// pages, each with a page fault. After this call the heap begins with a stretch of 2 MB pages, where the system has
// them, and keeps freed memory for reuse by all threads. The budget of the textures limits how much that is.
void PrepareHeap();
