#pragma once

#include <fmt/core.h>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/text_values.h"
#include "tables/all_rows.h"
#include "tables/csv.h"

// Puts the cells of one line into a row's columns. An empty cell leaves the column as it is. Texts have two columns,
// "ItemName ja" and "ItemName en". Entries of a list stand in one cell with blanks between them, "-" for an empty one:
//
//     numbers, file names   one for all entries, or one each
//     labels                the entries that are left out are NONE
//     yes and no            "0110", or "all"
class CellReader {
public:
    using Problem = std::function<void(std::string)>;

    CellReader(const Csv& csv, const Csv::Row& line, Problem problem)
        : m_Csv(csv), m_Line(line), m_Problem(std::move(problem)) {}

    template <class T>
    void operator()(std::string_view name, T& value) {
        if constexpr (std::is_same_v<T, qLanguageText>) {
            if (const auto* ja = Cell(std::string(name) + " ja")) value.ja = *ja;
            if (const auto* en = Cell(std::string(name) + " en")) value.en = *en;
        } else if (const auto* cell = Cell(name)) {
            if (const auto problem = Read(*cell, value); !problem.empty())
                m_Problem(fmt::format("{}: {}", name, problem));
        }
    }

private:
    const std::string* Cell(std::string_view heading) const { return m_Csv.Cell(m_Line, heading); }

    // Each answers what is wrong, or nothing.
    static std::string Read(std::string_view text, std::string& value);
    static std::string Read(std::string_view text, bool& value);
    static std::string Read(std::string_view text, int& value);
    static std::string Read(std::string_view text, float& value);

    template <NamedEnum E>
    static std::string Read(std::string_view text, E& value) {
        return FromText(text, value) ? "" : fmt::format("there is no \"{}\"", text);
    }

    template <class T>
    static std::string Read(std::string_view text, db::List<T>& list) {
        list = {};
        for (const auto word : SplitWords(text)) {
            T entry{};
            if (auto problem = Read(word == "-" ? "" : word, entry); !problem.empty() && word != "-") return problem;
            list.push_back(std::move(entry));
        }
        return {};
    }

    template <class T, std::size_t count>
    static std::string Read(std::string_view text, std::array<T, count>& list) {
        db::List<T> entries;
        if (auto problem = Read(text, entries); !problem.empty()) return problem;
        const bool oneForAll = entries.size() == 1 && !NamedEnum<T>;
        if (entries.size() > count || (entries.size() < count && !oneForAll && !NamedEnum<T>))
            return fmt::format("{} entries instead of {}", entries.size(), count);
        for (std::size_t i = 0; i < count; ++i) list[i] = entries[oneForAll ? 0 : static_cast<int>(i)];
        return {};
    }

    template <std::size_t count>
    static std::string Read(std::string_view text, std::array<bool, count>& list) {
        list.fill(text == "all");
        if (text == "all") return {};
        if (text.size() != count || text.find_first_not_of("01") != text.npos)
            return fmt::format("\"{}\" is neither {} times 0 or 1 nor \"all\"", text, count);
        for (std::size_t i = 0; i < count; ++i) list[i] = text[i] == '1';
        return {};
    }

    const Csv& m_Csv;
    const Csv::Row& m_Line;
    Problem m_Problem;
};

// Are all headings of the sheet columns of the table? Tells the others.
template <class Row>
std::vector<std::string> UnknownHeadings(const Csv& csv, std::vector<std::string> further) {
    auto known = std::move(further);
    Row row;
    const auto add = [&]<class T>(std::string_view name, T&) {
        if constexpr (std::is_same_v<T, qLanguageText>)
            known.insert(known.end(), {std::string(name) + " ja", std::string(name) + " en"});
        else
            known.emplace_back(name);
    };
    row.Fields(add);
    std::vector<std::string> unknown;
    for (const auto& heading : csv.head)
        if (!heading.empty() && std::find(known.begin(), known.end(), heading) == known.end())
            unknown.push_back(heading);
    return unknown;
}
