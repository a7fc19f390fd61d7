#pragma once

#include <string>
#include <string_view>

#include "engine/base/fields.h"
#include "engine/base/json_values.h"

// Records as JSON, by their field lists. Keys stand in declared order; floats in the shortest form that reads back
// equal, non-finite ones as 0. Missing keys and null keep the record's value, unknown keys are skipped.
namespace Json {

template <Record T>
std::string Write(const T& record) {
    Writer writer;
    writer.Value(const_cast<T&>(record));  // a field list shows fields, it does not change them
    return writer.Take();
}

// An empty answer means that the text was read; else it says what is wrong, and the record is as it was.
template <Record T>
[[nodiscard]] std::string Read(std::string_view text, T& record, Limits limits = {}) {
    Document document;
    if (auto problem = document.Parse(text, limits); !problem.empty()) return problem;
    T read = record;
    Reader reader(document.Root());
    reader.Value(read);
    if (!reader.problem.empty()) return reader.problem;
    record = std::move(read);
    return {};
}

}  // namespace Json
