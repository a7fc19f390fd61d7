/*
 * Turns a range label and an aimed cell into a list of grid cells, and names the cell for the
 * shared effect. Add drops what lies outside the grid, so callers can iterate without checks. An
 * unknown label gives no cells.
 */
#include "battle/rules/range.h"

RangeCells::RangeCells(RangeLabel range, int x, int y) {
    switch (range) {
        case RangeLabel::RANGE_01:
            Add(x, y);
            break;
        case RangeLabel::RANGE_02:
            for (int row = 0; row < 3; ++row) Add(x, row);
            break;
        case RangeLabel::RANGE_03:
            for (int column = 0; column < 3; ++column) Add(column, y);
            break;
        case RangeLabel::RANGE_04:
            // Aimed at (0, 0), this cross keeps (0, 0), (0, 1) and (1, 0), in that order.
            for (const GridCell step : {GridCell{0, -1}, {0, 0}, {0, 1}, {-1, 0}, {1, 0}}) Add(x + step.x, y + step.y);
            break;
        case RangeLabel::RANGE_05:
            // Goes column by column: the fourth cell is (1, 0).
            for (int i = 0; i < 9; ++i) Add(i / 3, i % 3);
            break;
        default:
            break;
    }
}

void RangeCells::Add(int x, int y) {
    if (x >= 0 && x < 3 && y >= 0 && y < 3) *(m_Cells.begin() + m_Count++) = {x, y};
}

GridCell RangeCentre(RangeLabel range, int x, int y) {
    switch (range) {
        case RangeLabel::RANGE_02:
            return {x, 0};
        case RangeLabel::RANGE_03:
            return {1, y};
        case RangeLabel::RANGE_05:
            return {1, 1};
        default:
            return {x, y};
    }
}
