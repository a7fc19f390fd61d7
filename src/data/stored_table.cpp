#include "data/stored_table.h"

#include <cstring>
#include <unordered_map>

namespace stored_table {
namespace {

using Kind = db::Column::Kind;

template <class Work>
void ForEachCell(const Rows& rows, Work work) {
    for (std::size_t i = 0; i < rows.count; ++i)
        for (const auto& column : rows.columns)
            work(db::Cell(static_cast<std::byte*>(rows.first) + i * rows.size, column));
}

class Writer {
public:
    void Number(std::uint32_t number) { Append(m_Rows, number); }

    void Value(const db::Cell& cell) {
        if (cell.IsList()) Number(static_cast<std::uint32_t>(cell.Count()));
        for (std::size_t i = 0; i < cell.Count(); ++i) Entry(cell, i);
    }

    std::string Take(const Rows& rows) const {
        std::string bytes;
        for (const auto number :
             {rows.layout, static_cast<std::uint32_t>(rows.count), static_cast<std::uint32_t>(m_Texts.size())})
            Append(bytes, number);
        for (const auto text : m_Texts) {
            Append(bytes, static_cast<std::uint32_t>(text.size()));
            bytes += text;
        }
        return bytes + m_Rows;
    }

private:
    static void Append(std::string& bytes, std::uint32_t number) {
        bytes.append(reinterpret_cast<const char*>(&number), sizeof number);
    }

    void Entry(const db::Cell& cell, std::size_t i) {
        switch (cell.column.kind) {
            case Kind::Word:
                return Text(cell.As<std::string>(i));
            case Kind::Text:
                Text(cell.As<qLanguageText>(i).ja);
                return Text(cell.As<qLanguageText>(i).en);
            case Kind::YesNo:
                m_Rows += static_cast<char>(cell.As<bool>(i));
                return;
            default:
                Number(static_cast<std::uint32_t>(cell.Whole(i)));  // the bits of a float as they are
        }
    }

    void Text(const std::string& text) {
        const auto [place, isNew] = m_Numbers.emplace(text, static_cast<std::uint32_t>(m_Texts.size()));
        if (isNew) m_Texts.push_back(text);
        Number(place->second);
    }

    std::string m_Rows;
    std::vector<std::string_view> m_Texts;
    std::unordered_map<std::string_view, std::uint32_t> m_Numbers;
};

// Damaged bytes never lead outside them: all that follows reads as nothing, and `failed` is set.
class Reader {
public:
    explicit Reader(std::string_view bytes) : m_Left(bytes) {}

    bool failed = false;

    template <class T = std::uint32_t>
    T Take() {
        T value{};
        const auto bytes = TakeBytes(sizeof value);
        if (!bytes.empty()) std::memcpy(&value, bytes.data(), bytes.size());
        return value;
    }

    void ReadTexts() {
        for (auto texts = Take(); texts > 0 && !failed; --texts) m_Texts.push_back(TakeBytes(Take()));
    }

    void Value(const db::Cell& cell) {
        if (cell.IsList()) {
            const auto count = Take();
            failed = failed || count > m_Left.size();  // every entry takes a byte or more
            cell.Resize(failed ? 0 : count);
        }
        for (std::size_t i = 0; i < cell.Count(); ++i) Entry(cell, i);
    }

private:
    std::string_view TakeBytes(std::size_t count) {
        failed = failed || count > m_Left.size();
        if (failed) return {};
        const auto bytes = m_Left.substr(0, count);
        m_Left.remove_prefix(count);
        return bytes;
    }

    void Entry(const db::Cell& cell, std::size_t i) {
        switch (cell.column.kind) {
            case Kind::Word:
                cell.As<std::string>(i) = Text();
                return;
            case Kind::Text:
                cell.As<qLanguageText>(i) = {std::string(Text()), std::string(Text())};
                return;
            case Kind::YesNo:
                cell.As<bool>(i) = Take<char>() != 0;
                return;
            default:
                cell.SetWhole(i, Take<int>());
        }
    }

    std::string_view Text() {
        const auto number = Take();
        failed = failed || number >= m_Texts.size();
        return failed ? std::string_view{} : m_Texts[number];
    }

    std::string_view m_Left;
    std::vector<std::string_view> m_Texts;
};

}  // namespace

std::string Write(const Rows& rows) {
    Writer writer;
    ForEachCell(rows, [&](const db::Cell& cell) { writer.Value(cell); });
    return writer.Take(rows);
}

std::optional<std::size_t> CountRows(std::string_view bytes, std::uint32_t layout) {
    Reader reader(bytes);
    const bool isThisOne = reader.Take() == layout;
    const std::size_t count = reader.Take();
    return isThisOne && !reader.failed ? std::optional(count) : std::nullopt;
}

bool Read(std::string_view bytes, const Rows& rows) {
    Reader reader(bytes);
    reader.Take();
    reader.Take();
    reader.ReadTexts();
    ForEachCell(rows, [&](const db::Cell& cell) { reader.Value(cell); });
    return !reader.failed;
}

}  // namespace stored_table
