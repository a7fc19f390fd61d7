#include "tables/column.h"

#include <cstring>

namespace db {

int Cell::Whole(std::size_t entry) const {
    int value = 0;
    std::memcpy(&value, Bytes(entry), sizeof value);
    return value;
}

void Cell::SetWhole(std::size_t entry, int value) const { std::memcpy(Bytes(entry), &value, sizeof value); }

}  // namespace db
