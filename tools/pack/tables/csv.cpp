#include "tables/csv.h"

#include <algorithm>
#include <utility>

#include "engine/base/storage/whole_file.h"
#include "engine/base/text/text_values.h"

const std::string* Csv::Cell(const Row& row, std::string_view heading) const {
    const auto column = static_cast<std::size_t>(std::find(head.begin(), head.end(), heading) - head.begin());
    return column < head.size() && column < row.cells.size() && !row.cells[column].empty() ? &row.cells[column]
                                                                                           : nullptr;
}

bool Csv::PutFirst(std::string_view heading) {
    const auto column = std::ranges::find(head, heading) - head.begin();
    if (column == std::ssize(head)) return false;
    const auto move = [column](std::vector<std::string>& cells) {
        if (std::ssize(cells) <= column) cells.resize(static_cast<std::size_t>(column) + 1);
        std::rotate(cells.begin(), cells.begin() + column, cells.begin() + column + 1);
    };
    move(head);
    for (Row& row : rows) move(row.cells);
    return true;
}

void Csv::CleanCells() {
    const auto isText = [](const std::string& heading) {
        return heading == "ja" || heading == "en" || heading.ends_with(" ja") || heading.ends_with(" en");
    };
    for (auto& heading : head) heading = Trim(heading);
    for (Row& row : rows)
        for (std::size_t i = 0; i < row.cells.size() && i < head.size(); ++i) {
            auto& cell = row.cells[i];
            if (!isText(head[i])) cell = Trim(cell);
            if (cell.starts_with('_')) cell.erase(0, 1);
        }
}

Csv Csv::Parse(std::string file, std::string_view text) {
    Csv csv;
    csv.file = std::move(file);
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
    Row row{1, {""}};
    int line = 1, quoteLine = 0;
    enum { Plain, Quoted, AfterQuote } state = Plain;
    const auto endRow = [&] {
        const bool empty = std::all_of(row.cells.begin(), row.cells.end(), [](auto& cell) { return cell.empty(); });
        if (!empty && csv.head.empty())
            csv.head = std::move(row.cells);
        else if (!empty)
            csv.rows.push_back(std::move(row));
        row = {line, {""}};
        state = Plain;
    };
    for (std::size_t i = 0; i < text.size() && csv.badQuote == 0; ++i) {
        const char letter = text[i];
        line += letter == '\n';
        if (letter == '"' && state == Quoted && i + 1 < text.size() && text[i + 1] == '"') {
            row.cells.back() += text[++i];
        } else if (letter == '"' && state == Quoted) {
            state = AfterQuote;
        } else if (letter == '"' && state == Plain && row.cells.back().empty()) {
            state = Quoted;
            quoteLine = line;
        } else if (letter == ',' && state != Quoted) {
            row.cells.emplace_back();
            state = Plain;
        } else if (letter == '\n' && state != Quoted) {
            endRow();
        } else if (letter == '"' || (state == AfterQuote && letter != '\r')) {
            csv.badQuote = state == AfterQuote ? quoteLine : line;
        } else if (letter != '\r') {
            row.cells.back() += letter;
        }
    }
    if (state == Quoted) csv.badQuote = quoteLine;
    endRow();
    return csv;
}

std::optional<Csv> Csv::Read(const std::filesystem::path& file) {
    const auto text = FileExistsRead(file);
    return text ? std::optional(Parse(file.string(), *text)) : std::nullopt;
}
