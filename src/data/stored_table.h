#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "tables/column.h"

// A table as it lies in its package: a number that tells versions apart, the rows' count, every different text once,
// then the rows, column after column. Whole numbers are 32 bits, lowest first.
namespace stored_table {

// Rows of any table, one behind the other in memory.
struct Rows {
    void* first;
    std::size_t size, count;
    std::span<const db::Column> columns;
    std::uint32_t layout;
};

std::string Write(const Rows& rows);

// How many rows there are; nothing for another table or another version of it.
std::optional<std::size_t> CountRows(std::string_view bytes, std::uint32_t layout);
// False for damaged bytes: what was read up to there is no good.
bool Read(std::string_view bytes, const Rows& rows);

template <class Row>
Rows RowsOf(std::vector<Row>& rows) {
    return {rows.data(), sizeof(Row), rows.size(), Row::Columns(), Row::layout};
}

// Leaves the rows empty for bytes that are no good.
template <class Row>
void Read(std::string_view bytes, std::vector<Row>& rows) {
    const auto count = CountRows(bytes, Row::layout);
    rows = std::vector<Row>(count && *count <= Row::Label::Num ? *count : 0);
    if (!Read(bytes, RowsOf(rows))) rows.clear();
}

}  // namespace stored_table
