#pragma once

// First of all in a program that shall start quickly. Fresh memory costs more than most work that is done in it: the
// system hands it out in pages of 4 KB, each with an interruption of its own. After this call the heap begins with a
// stretch of pages of 2 MB, where the system has such, and keeps what is freed there for the next picture.
void PrepareHeap();
