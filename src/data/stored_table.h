#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "tables/column.h"

// The stored form of a table: a version number, the row count, a pool of the distinct strings, then the rows, column by
// column. Integers are 32 bits, little-endian.
namespace stored_table {

// Rows of any table, contiguous in memory.
struct Rows {
    void* first;
    std::size_t size, count;
    std::span<const db::Column> columns;
    std::uint32_t layout;
};

std::string Write(const Rows& rows);

// Returns the row count, or nothing for another table or another version of it.
std::optional<std::size_t> CountRows(std::string_view bytes, std::uint32_t layout);
// Returns false for damaged bytes; the rows read so far are then invalid.
bool Read(std::string_view bytes, const Rows& rows);

template <class Row>
Rows RowsOf(std::vector<Row>& rows) {
    return {rows.data(), sizeof(Row), rows.size(), Row::Columns(), Row::layout};
}

// Leaves the rows empty if the bytes are invalid.
template <class Row>
void Read(std::string_view bytes, std::vector<Row>& rows) {
    const auto count = CountRows(bytes, Row::layout);
    rows = std::vector<Row>(count && *count <= Row::Label::Num ? *count : 0);
    if (!Read(bytes, RowsOf(rows))) rows.clear();
}

}  // namespace stored_table
