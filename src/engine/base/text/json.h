#pragma once

#include <string>
#include <string_view>

#include "engine/base/text/fields.h"
#include "engine/base/text/json_values.h"

// Converts records to and from JSON by their field lists. Keys are written in declared order; floats in the shortest
// form that reads back equal, non-finite ones as 0. Missing keys and null keep the record's value; unknown keys are
// skipped.
namespace Json {

template <Record T>
std::string Write(const T& record) {
    Writer writer;
    writer.Value(const_cast<T&>(record));  // a field list shows fields, it does not change them
    return writer.Take();
}

// Returns an empty string on success. Otherwise it returns what is wrong and leaves the record unchanged.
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
