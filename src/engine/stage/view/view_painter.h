#pragma once

#include <span>

class Billboard;
class Landscape;
class Lens;
class Painter;

// Paints what the lens sees of a landscape, which may be null, and of the billboards on it. `time` in seconds moves
// flames and water.
//
// There is no depth buffer: vertices are projected here and painted back to front like any canvas shape. That is the
// cheapest way for a software driver, and tests and the content compiler can use it without a window.
void PaintView(Painter& painter, const Lens& lens, const Landscape* landscape,
               std::span<const Billboard* const> billboards, double time);
