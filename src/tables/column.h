#pragma once

#include <array>
#include <cstddef>
#include <span>
#include <string>
#include <string_view>

#include "tables/language_text.h"
#include "tables/list.h"

namespace db {

// One column of a table, for code that works on all tables alike: Item::Columns() lists them, the label and its name
// first.
struct Column {
    // int, float, bool, std::string, qLanguageText, a label
    enum class Kind { Whole, Number, YesNo, Word, Text, Label };

    std::string_view name;
    std::size_t offset;  // in the row
    Kind kind = Kind::Whole;
    std::size_t size = 0;                                     // of an entry, in bytes
    std::size_t count = 1;                                    // entries; of a db::List see below
    std::span<const std::string_view> (*labels)() = nullptr;  // the names of a Label's values
    std::span<std::byte> (*entries)(void* list) = nullptr;    // of a db::List
    void (*resize)(void* list, std::size_t count) = nullptr;
};

// The contents of one column of one row.
class Cell {
public:
    Cell(void* row, const Column& column) : column(column), m_Place(static_cast<std::byte*>(row) + column.offset) {}

    bool IsList() const { return column.resize != nullptr; }
    std::size_t Count() const { return IsList() ? column.entries(m_Place).size() / column.size : column.count; }
    void Resize(std::size_t count) const { column.resize(m_Place, count); }

    // The entry as what it is; int for labels too.
    template <class T>
    T& As(std::size_t entry = 0) const {
        return *reinterpret_cast<T*>(Bytes(entry));
    }
    int Whole(std::size_t entry = 0) const;
    void SetWhole(std::size_t entry, int value) const;

    const Column& column;

private:
    std::byte* Bytes(std::size_t entry) const {
        return (IsList() ? column.entries(m_Place).data() : m_Place) + entry * column.size;
    }

    std::byte* m_Place;
};

namespace column_detail {

template <class T>
constexpr void Describe(Column& column) {
    column.size = sizeof(T);
    if constexpr (std::is_enum_v<T>) {
        column.kind = Column::Kind::Label;
        column.labels = [] { return std::span<const std::string_view>(EnumNames(T{})); };
    } else if constexpr (std::is_same_v<T, float>) {
        column.kind = Column::Kind::Number;
    } else if constexpr (std::is_same_v<T, bool>) {
        column.kind = Column::Kind::YesNo;
    } else if constexpr (std::is_same_v<T, std::string>) {
        column.kind = Column::Kind::Word;
    } else if constexpr (std::is_same_v<T, qLanguageText>) {
        column.kind = Column::Kind::Text;
    }
}

template <class T>
struct Shape {
    static constexpr void Of(Column& column) { Describe<T>(column); }
};

template <class T, std::size_t count>
struct Shape<std::array<T, count>> {
    static constexpr void Of(Column& column) {
        Describe<T>(column);
        column.count = count;
    }
};

template <class T>
struct Shape<List<T>> {
    static constexpr void Of(Column& column) {
        Describe<T>(column);
        column.entries = [](void* list) { return std::as_writable_bytes(static_cast<List<T>*>(list)->Entries()); };
        column.resize = [](void* list, std::size_t count) { static_cast<List<T>*>(list)->Resize(count); };
    }
};

}  // namespace column_detail

template <class T>
constexpr Column MakeColumn(std::string_view name, std::size_t offset) {
    Column column{name, offset};
    column_detail::Shape<T>::Of(column);
    return column;
}

}  // namespace db
