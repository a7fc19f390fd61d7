/*
 * Turns the parsed tables into C++ source by appending to strings, and touches no file itself. The
 * results depend on each other: ListHeader declares the enums and structs that the label and row
 * headers define, while ColumnsSource and NamesSource define functions which those headers only
 * declare. Shared helpers keep them in step: EnumSpace names the namespace wherever an enum
 * appears, and AllColumns supplies both the members of a struct and its column list. Doubled
 * braces in the format strings come out as single ones.
 */
#include "schema/code.h"

#include <cstdint>
#include <fmt/core.h>

namespace schema {
namespace {

// Of an enum without "class", inside a namespace of its own: ItemLabel::NONE is written as with "class", yet a label
// counts as the int that arrays are indexed with and that is saved.
std::string EnumSpace(const Labels& labels) { return "values_of_" + labels.type; }

// The names get the values 0, 1, 2 and so on, and Num, coming last, equals their count: two names
// give 0, 1 and Num = 2. EnumNames takes a value of the enum only to select the overload, which a
// call finds through the namespace of its argument.
void AddEnum(std::string& text, const Labels& labels) {
    text += fmt::format("\nnamespace {} {{\nenum {} : int {{\n", EnumSpace(labels), labels.type);
    for (const auto& name : labels.names) text += fmt::format("    {},\n", name);
    text += fmt::format("    Num\n}};\nstd::span<const std::string_view> EnumNames({});\n}}\nusing {}::{};\n",
                        labels.type, EnumSpace(labels), labels.type);
}

// The element type is settled first and then wrapped: "ItemLabel" with length 3 becomes
// std::array<::ItemLabel, 3>, and with a negative length List<::ItemLabel>. Layout hashes this
// text too, so a different spelling here changes the layout number of every table that uses it.
std::string CppType(const Column& column) {
    std::string type = column.type;
    if (type == "string") type = "std::string";
    if (type == "text") type = "qLanguageText";
    // Without the leading colons, a member called ItemLabel would clash with the type of that name
    // inside the struct.
    if (type.ends_with("Label")) type = "::" + type;  // columns are named like their types
    if (column.length == Column::single) return type;
    if (column.length < 0) return fmt::format("List<{}>", type);
    return fmt::format("std::array<{}, {}>", type, column.length);
}

void AddMember(std::string& text, const Column& column) {
    const std::string member = fmt::format("    {} {}{{}};", CppType(column), column.name);
    // The remark shares the member's line only if it has no line break and the whole stays within
    // 118 characters: at most 113 for both, and 5 for the separator.
    if (column.remark.find('\n') == std::string::npos && member.size() + column.remark.size() < 114) {
        text += member + (column.remark.empty() ? "" : "  // " + column.remark) + "\n";
        return;
    }
    text += "    // ";
    // Each line break in the remark opens a new comment line; otherwise the rest of the remark
    // would be read as code.
    for (const char letter : column.remark) text += letter == '\n' ? std::string("\n    // ") : std::string(1, letter);
    text += "\n" + member + "\n";
}

// The row's own label and that label's name come first in every table.
std::vector<Column> AllColumns(const Table& table) {
    // For ItemLabel these are ItemLabel and ItemLabel_string, the two members that LabelName and
    // SetLabel in RowHeader refer to by name.
    std::vector<Column> columns{{table.labels.type, table.labels.type}, {table.labels.type + "_string", "string"}};
    columns.insert(columns.end(), table.columns.begin(), table.columns.end());
    return columns;
}

// Tells a table's stored rows from those of another version of it.
std::uint32_t Layout(const Table& table) {
    // An FNV-1a hash: each byte is mixed in by xor and then a multiplication that wraps at 32
    // bits. The cast makes the result independent of whether char is signed.
    std::uint32_t hash = 2166136261u;
    const auto add = [&](std::string_view text) {
        for (const char letter : text) hash = (hash ^ static_cast<unsigned char>(letter)) * 16777619u;
        // Marks the end of a text, so that "ab" followed by "c" differs from "a" followed by "bc".
        hash *= 16777619u;
    };
    // Type, name and order of the columns count, but remarks do not, so rewording one leaves the
    // number alone.
    for (const auto& column : table.columns) add(CppType(column) + " " + column.name);
    // Labels are stored as ints, so a name inserted in the middle shifts the numbers after it and
    // must change the layout as well.
    for (const auto& name : table.labels.names) add(name);
    return hash;
}

// Without its values, for code that only passes labels on: a new label does not compile that again.
void DeclareEnum(std::string& text, const Labels& labels) {
    // The fixed underlying type is what allows an enum to be declared without its values. It must
    // be the same int as in AddEnum, or a file that includes both headers does not compile.
    text += fmt::format(
        "namespace {0} {{\nenum {1} : int;\nstd::span<const std::string_view> EnumNames({1});\n}}\nusing {0}::{1};\n",
        EnumSpace(labels), labels.type);
}

}  // namespace

std::string LabelHeader(const Table& table) {
    std::string text = "#pragma once\n\n#include <span>\n#include <string_view>\n";
    AddEnum(text, table.labels);
    for (const auto& further : table.furtherEnums) AddEnum(text, further);
    return text;
}

std::string RowHeader(const Table& table) {
    std::string text = "#pragma once\n\n#include <cstdint>\n\n#include \"tables/all_tables.h\"\n";
    text += "#include \"tables/column.h\"\n\nnamespace db {\n\n";
    // The table's remark must be a single line, as it is not split up here the way AddMember does
    // it.
    text += fmt::format("// {}\nstruct {} {{\n", table.remark, table.name);
    text += fmt::format("    using Label = ::{};\n    static constexpr std::string_view table = \"{}\";\n",
                        table.labels.type, table.name);
    // Only declared here. The number itself goes into columns.cpp.
    text += "    static const std::uint32_t layout;\n\n";

    for (const auto& column : AllColumns(table)) AddMember(text, column);
    return text +
           fmt::format(
               "\n    const std::string& LabelName() const {{ return {0}_string; }}\n"
               "    void SetLabel(Label label, std::string_view name) {{\n"
               "        {0} = label;\n        {0}_string = name;\n    }}\n",
               table.labels.type) +
           "    static std::span<const Column> Columns();\n};\n\n}  // namespace db\n";
}

std::string ListHeader(const std::vector<Table>& tables) {
    std::string text =
        "#pragma once\n\n#include <span>\n#include <string_view>\n\n"
        "// All tables in load order: FOR_EACH_TABLE(X) makes X(ActionType) X(ArenaLeague) ...\n";
    text += "#define FOR_EACH_TABLE(X)";
    // The backslash is written before each entry rather than after it, so the last entry ends the
    // macro without one.
    for (const auto& table : tables) text += fmt::format(" \\\n    X({})", table.name);
    text += "\n\n";
    for (const auto& table : tables) {
        DeclareEnum(text, table.labels);
        for (const auto& further : table.furtherEnums) DeclareEnum(text, further);
    }
    text += "\nnamespace db {\n";
    for (const auto& table : tables) text += fmt::format("struct {};\n", table.name);
    return text + "}\n";
}

std::string RowsHeader(const std::vector<Table>& tables) {
    std::string text =
        "#pragma once\n\n// For code that works on all tables alike.\n#include \"tables/all_tables.h\"\n";
    for (const auto& table : tables) text += fmt::format("#include \"tables/{}.h\"\n", table.name);
    return text;
}

std::string LabelsHeader(const std::vector<Table>& tables) {
    std::string text = "#pragma once\n\n// The values of all labels, also for code that works on all tables alike.\n";
    for (const auto& table : tables) text += fmt::format("#include \"tables/{}.h\"\n", table.labels.type);
    return text;
}

std::string ColumnsSource(const std::vector<Table>& tables) {
    std::string text =
        "#include <cstddef>\n\n#include \"tables/all_labels.h\"\n#include \"tables/all_rows.h\"\n\nnamespace db {\n";
    for (const auto& table : tables) {
        // Padded to eight digits: a layout of 0xab is written as 0x000000ab.
        text += fmt::format("\nconst std::uint32_t {}::layout = 0x{:08x};\n", table.name, Layout(table));
        text += fmt::format("\nstd::span<const Column> {}::Columns() {{\n", table.name);
        // The array is static in the generated function, because the span that is returned must
        // outlive the call.
        text += "    static constexpr Column columns[] = {\n";
        for (const auto& column : AllColumns(table))
            text += fmt::format("        MakeColumn<decltype({0}::{1})>(\"{1}\", offsetof({0}, {1})),\n", table.name,
                                column.name);
        text += "    };\n    return columns;\n}\n";
    }
    return text + "\n}  // namespace db\n";
}

std::string NamesSource(const std::vector<Table>& tables) {
    std::string text = "#include \"tables/all_labels.h\"\n";
    const auto add = [&](const Labels& labels) {
        text +=
            fmt::format("\nstd::span<const std::string_view> {}::EnumNames({}) {{\n", EnumSpace(labels), labels.type);
        // Num is left out, so a label's value is the index of its name. An enum needs at least one
        // name, since C++ has no array of length zero.
        text += fmt::format("    static constexpr std::string_view names[{}] = {{\n", labels.names.size());
        for (const auto& name : labels.names) text += fmt::format("        \"{}\",\n", name);
        text += "    };\n    return names;\n}\n";
    };
    for (const auto& table : tables) {
        add(table.labels);
        for (const auto& further : table.furtherEnums) add(further);
    }
    return text;
}

}  // namespace schema
