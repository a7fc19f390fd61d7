#include "schema/schema.h"

#include <algorithm>
#include <cctype>
#include <fmt/core.h>
#include <fstream>
#include <set>
#include <utility>

#include "engine/base/storage/whole_file.h"
#include "engine/base/text/text_values.h"

namespace schema {
namespace {

// Reads one file line by line; what a line means depends on the heading above it.
class FileReader {
public:
    FileReader(const std::filesystem::path& file, std::vector<std::string>& problems)
        : m_File(file), m_Problems(problems) {
        m_Table.name = file.stem().string();
        m_Table.labels.type = m_Table.name + "Label";
    }

    Table Read() {
        std::ifstream stream(m_File);
        for (std::string line; std::getline(stream, line);) {
            if (++m_Line == 1 && line.starts_with("\xEF\xBB\xBF")) line.erase(0, 3);
            std::ranges::replace(line, '\t', ' ');
            ReadLine(line);
        }
        NumberLabels();
        return std::move(m_Table);
    }

private:
    void ReadLine(std::string_view line) {
        const auto hash = line.starts_with("# ") ? 0 : line.find(" # ");
        const auto remark = hash == std::string_view::npos ? std::string_view{} : Trim(line.substr(hash + 2));
        const bool indented = line.starts_with(' ');
        const auto words = SplitWords(line.substr(0, hash));
        if (words.empty()) {
            std::string& text = m_InColumns ? m_Remark : m_Table.remark;
            if (!remark.empty()) text += (text.empty() ? "" : "\n") + std::string(remark);
        } else if (!indented) {
            ReadHeading(words);
        } else if (m_InColumns) {
            ReadColumn(words, remark);
        } else if (m_Labels) {
            for (auto& name : ExpandNames(line.substr(0, hash))) m_Labels->names.push_back(std::move(name));
        } else {
            Problem("a heading is missing: labels or columns");
        }
    }

    void ReadHeading(const std::vector<std::string_view>& words) {
        m_InColumns = words[0] == "columns";
        m_Labels = nullptr;
        if (words[0] == "labels" && words.size() == 1) {
            m_Labels = &m_Table.labels;
        } else if (words[0] == "labels") {
            m_Labels = &m_Table.furtherEnums.emplace_back(Labels{std::string(words[1]), {}});
        } else if (!m_InColumns) {
            Problem(fmt::format("\"{}\" is not a heading", words[0]));
        }
    }

    void ReadColumn(const std::vector<std::string_view>& words, std::string_view remark) {
        Column column;
        column.name = words[0];
        column.remark = std::exchange(m_Remark, {});
        if (!remark.empty()) column.remark = remark;
        if (words.size() < 2 || !ReadType(words[1], column)) return Problem(fmt::format("{} needs a type", words[0]));
        for (std::size_t i = 2; i < words.size(); ++i) {
            if (words[i] == "in" && i + 1 < words.size())
                column.package = words[++i];
            else if (!ReadRange(words[i], column))
                Problem(fmt::format("{}: \"{}\" is not a range", column.name, words[i]));
        }
        m_Table.columns.push_back(std::move(column));
    }

    static bool ReadType(std::string_view text, Column& column) {
        const auto open = text.find('[');
        column.type = text.substr(0, open);
        if (open == std::string_view::npos) return true;
        const auto length = text.substr(open);
        if (length == "[]") column.length = Column::open;
        if (length == "[level]") column.length = Column::perLevel;
        if (column.length != Column::single) return true;
        return length.ends_with(']') && FromText(length.substr(1, length.size() - 2), column.length) &&
               column.length > 0;
    }

    static bool ReadRange(std::string_view text, Column& column) {
        const auto dots = text.find("..");
        if (dots == std::string_view::npos) return false;
        const auto end = [](std::string_view number, std::optional<double>& value) {
            return number.empty() || FromText(number, value.emplace());
        };
        return end(text.substr(0, dots), column.least) && end(text.substr(dots + 2), column.most);
    }

    void NumberLabels() {
        std::set<std::string_view> seen;
        auto& names = m_Table.labels.names;
        for (std::size_t i = 0; i < names.size(); ++i) {
            if (const auto hash = names[i].find('#'); hash != std::string::npos)
                names[i].replace(hash, 1, fmt::format("{:03}", i));
            if (!seen.insert(names[i]).second) Problem(names[i] + " is listed twice");
        }
        if (names.empty()) Problem("a table needs labels");
    }

    void Problem(std::string_view text) {
        m_Problems.push_back(fmt::format("{}:{}: {}", m_File.string(), m_Line, text));
    }

    const std::filesystem::path& m_File;
    std::vector<std::string>& m_Problems;
    Table m_Table;
    Labels* m_Labels = nullptr;
    std::string m_Remark;  // above the next column
    bool m_InColumns = false;
    int m_Line = 0;
};

std::string LoadKey(std::string name) {
    std::transform(name.begin(), name.end(), name.begin(), [](unsigned char c) { return std::toupper(c); });
    return name + "_DB";
}

void CheckTypes(const std::vector<Table>& tables, const std::filesystem::path& folder,
                std::vector<std::string>& problems) {
    std::set<std::string_view> types{"int", "float", "bool", "string", "text"};
    for (const auto& table : tables) {
        types.insert(table.labels.type);
        for (const auto& further : table.furtherEnums) types.insert(further.type);
    }
    for (const auto& table : tables)
        for (const auto& column : table.columns)
            if (!types.contains(column.type))
                problems.push_back(fmt::format("{}: {} has the unknown type {}",
                                               (folder / (table.name + ".txt")).string(), column.name, column.type));
}

}  // namespace

std::vector<Table> Read(const std::filesystem::path& folder, std::vector<std::string>& problems) {
    std::vector<Table> tables;
    for (const auto& file : FilesIn(folder, ".txt")) tables.push_back(FileReader(file, problems).Read());
    std::sort(tables.begin(), tables.end(),
              [](const Table& a, const Table& b) { return LoadKey(a.name) < LoadKey(b.name); });
    CheckTypes(tables, folder, problems);
    return tables;
}

}  // namespace schema
