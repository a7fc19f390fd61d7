// schema FOLDER OUT: writes the C++ of the tables that content/schema describes. A file that stays the same is left
// alone, so that a changed table rebuilds only what uses it.

#include <fmt/core.h>
#include <fstream>
#include <iterator>

#include "schema/code.h"
#include "schema/schema.h"

namespace {

// Binary mode keeps line ends as they are, so the comparison is byte for byte. A file that cannot
// be opened reads as empty.
std::string Content(const std::filesystem::path& file) {
    std::ifstream stream(file, std::ios::binary);
    return {std::istreambuf_iterator(stream), {}};
}

bool WriteChanged(const std::filesystem::path& file, const std::string& text) {
    if (std::filesystem::exists(file) && Content(file) == text) return true;
    std::ofstream stream(file, std::ios::binary);
    stream << text;
    // Flushing first brings out errors that buffered output would still hide; a file that could
    // not be opened also ends up as false.
    return stream.flush().good();
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 3) {
        fmt::print(stderr, "usage: schema FOLDER OUT\n");
        return 2;
    }
    std::vector<std::string> problems;
    const auto tables = schema::Read(arguments[1], problems);
    // Shows all problems at once, and stops before anything is written if there is one.
    for (const auto& problem : problems) fmt::print(stderr, "{}\n", problem);
    if (!problems.empty()) return 1;

    const std::filesystem::path out = arguments[2];
    std::filesystem::create_directories(out);
    // The chain ends at the first failure, and files written before it stay. Files of a table that
    // has left the schema are not removed.
    bool written = WriteChanged(out / "all_tables.h", schema::ListHeader(tables)) &&
                   WriteChanged(out / "all_rows.h", schema::RowsHeader(tables)) &&
                   WriteChanged(out / "all_labels.h", schema::LabelsHeader(tables)) &&
                   WriteChanged(out / "columns.cpp", schema::ColumnsSource(tables)) &&
                   WriteChanged(out / "label_names.cpp", schema::NamesSource(tables));
    // Two headers for each table, such as ItemLabel.h and Item.h, so the names of tables and label
    // types must not coincide.
    for (const auto& table : tables)
        written = written && WriteChanged(out / (table.labels.type + ".h"), schema::LabelHeader(table)) &&
                  WriteChanged(out / (table.name + ".h"), schema::RowHeader(table));
    if (written) return 0;
    fmt::print(stderr, "{}: cannot be written\n", out.string());
    return 1;
}
