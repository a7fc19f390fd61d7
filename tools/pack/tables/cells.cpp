#include "tables/cells.h"

std::string CellReader::Read(std::string_view text, std::string& value) {
    value = text;
    return {};
}

std::string CellReader::Read(std::string_view text, bool& value) {
    value = text == "1" || text == "TRUE" || text == "true";
    return value || text == "0" || text == "FALSE" || text == "false" ? ""
                                                                      : fmt::format("\"{}\" is neither 1 nor 0", text);
}

std::string CellReader::Read(std::string_view text, int& value) {
    return FromText(text, value) ? "" : fmt::format("\"{}\" is no whole number", text);
}

std::string CellReader::Read(std::string_view text, float& value) {
    return FromText(text, value) ? "" : fmt::format("\"{}\" is no number", text);
}
