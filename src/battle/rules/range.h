#pragma once

#include <array>
#include <cstddef>

#include "tables/RangeLabel.h"

// A place on a side's 3 by 3 grid. Row 0 is the front.
struct GridCell {
    int x = 0, y = 0;
    bool operator==(const GridCell&) const = default;
};

// The cells that a range covers when aimed at (x, y), in the order in which they are hit. Cells outside the grid are
// left out.
class RangeCells {
public:
    RangeCells(RangeLabel range, int x, int y);

    auto begin() const { return m_Cells.begin(); }
    auto end() const { return m_Cells.begin() + m_Count; }

private:
    void Add(int x, int y);

    std::array<GridCell, 9> m_Cells;
    std::ptrdiff_t m_Count = 0;
};

// The cell on which an effect for the whole range is shown.
GridCell RangeCentre(RangeLabel range, int x, int y);
