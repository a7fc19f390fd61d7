#pragma once

#include "schema/schema.h"

// The C++ of the tables, one text a file.
namespace schema {

std::string LabelHeader(const Table& table);                  // ItemLabel.h
std::string RowHeader(const Table& table);                    // Item.h
std::string ListHeader(const std::vector<Table>& tables);     // all_tables.h
std::string RowsHeader(const std::vector<Table>& tables);     // all_rows.h
std::string LabelsHeader(const std::vector<Table>& tables);   // all_labels.h
std::string ColumnsSource(const std::vector<Table>& tables);  // columns.cpp
std::string NamesSource(const std::vector<Table>& tables);    // label_names.cpp

}  // namespace schema
