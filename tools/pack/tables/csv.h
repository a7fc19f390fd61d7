#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// An empty entry of a list. Spreadsheet programs take a cell like "- ENEMY_001" for a formula.
inline constexpr std::string_view noEntry = ".";

// A sheet as spreadsheet programs save it: UTF-8, cells separated by commas, quotes around cells that hold some.
struct Csv {
    struct Row {
        int line = 0;
        std::vector<std::string> cells;
    };

    std::string file;
    std::vector<std::string> head;
    std::vector<Row> rows;  // without the empty ones
    int badQuote = 0;       // the line of one that begins or ends within a cell, or never ends; 0: none

    bool PutFirst(std::string_view heading);  // that column; false if there is none

    // Removes the blanks around cells other than texts, whose headings end in a language, and the "_" that keeps
    // spreadsheet programs from taking "_+5" or "_30%" for a number.
    void CleanCells();

    // The cell below that heading; null where the sheet has no such column or the cell is empty.
    const std::string* Cell(const Row& row, std::string_view heading) const;

    static Csv Parse(std::string file, std::string_view text);
    static std::optional<Csv> Read(const std::filesystem::path& file);
};
