#pragma once

#include <cstdint>
#include <cstring>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/base/fields.h"

// A table as it lies in its package: a number that tells versions apart, the rows' count, every different text once,
// then the rows, column after column. Whole numbers are 32 bits, lowest first.
namespace stored_table {

class Writer {
public:
    template <class T>
    void operator()(std::string_view, T& value) {
        if constexpr (Record<T>) {
            value.Fields(*this);
        } else if constexpr (std::is_same_v<T, std::string>) {
            Add(TextNumber(value));
        } else if constexpr (std::is_same_v<T, bool>) {
            m_Rows += static_cast<char>(value);
        } else if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>) {
            static_assert(sizeof(T) == 4);
            Add(value);
        } else {
            if constexpr (!IsFixed<T>) Add(static_cast<std::uint32_t>(value.size()));
            for (const auto& entry : value) (*this)({}, const_cast<typename T::value_type&>(entry));
        }
    }

    std::string Take(std::uint32_t layout, std::uint32_t rows) const;

    template <class T>
    static constexpr bool IsFixed = requires { std::tuple_size<T>::value; };

private:
    template <class T>
    void Add(T value) {
        m_Rows.append(reinterpret_cast<const char*>(&value), sizeof value);
    }
    std::uint32_t TextNumber(const std::string& text);

    std::string m_Rows;
    std::vector<std::string> m_Texts;
    std::unordered_map<std::string, std::uint32_t> m_TextNumbers;
};

// Damaged bytes never lead outside them: all that follows reads as nothing, and Failed tells it.
class Reader {
public:
    explicit Reader(std::string_view bytes);

    std::uint32_t Layout() const { return m_Layout; }
    std::uint32_t Rows() const { return m_Rows; }
    bool Failed() const { return m_Failed; }

    template <class T>
    void operator()(std::string_view, T& value) {
        if constexpr (Record<T>) {
            value.Fields(*this);
        } else if constexpr (std::is_same_v<T, std::string>) {
            const auto number = Take<std::uint32_t>();
            if (number < m_Texts.size())
                value = m_Texts[number];
            else
                m_Failed = true;
        } else if constexpr (std::is_same_v<T, bool>) {
            value = Take<char>() != 0;
        } else if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>) {
            value = Take<T>();
        } else if constexpr (Writer::IsFixed<T>) {
            for (auto& entry : value) (*this)({}, entry);
        } else {
            for (auto left = Take<std::uint32_t>(); left > 0 && !m_Failed; --left) {
                typename T::value_type entry{};
                (*this)({}, entry);
                value.push_back(std::move(entry));
            }
        }
    }

private:
    template <class T>
    T Take() {
        T value{};
        if (m_Left.size() < sizeof value) {
            m_Failed = true;
            m_Left = {};
            return value;
        }
        std::memcpy(&value, m_Left.data(), sizeof value);
        m_Left.remove_prefix(sizeof value);
        return value;
    }

    std::string_view m_Left;
    std::vector<std::string_view> m_Texts;
    std::uint32_t m_Layout = 0, m_Rows = 0;
    bool m_Failed = false;
};

template <class Row>
std::string Write(const std::vector<Row>& rows) {
    Writer writer;
    for (const Row& row : rows)
        const_cast<Row&>(row).Fields(writer);  // a field list shows fields, it does not change them
    return writer.Take(Row::layout, static_cast<std::uint32_t>(rows.size()));
}

// Nothing for damaged bytes and for those of another table or another version of it.
template <class Row>
std::optional<std::vector<Row>> Read(std::string_view bytes) {
    Reader reader(bytes);
    if (reader.Failed() || reader.Layout() != Row::layout || reader.Rows() > Row::Label::Num) return std::nullopt;
    std::vector<Row> rows(reader.Rows());
    for (Row& row : rows) row.Fields(reader);
    if (reader.Failed()) return std::nullopt;
    return rows;
}

}  // namespace stored_table
