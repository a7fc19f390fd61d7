#pragma once

#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "media/recipe.h"

// A mistake in the statement at hand. Whoever reads the file reports it with its place.
using StatementError = std::runtime_error;

// A line of a map or a set: words, then options as name=value. The statements "ground" and "things" are followed by the
// rows of a plan, up to a line "end".
struct Statement {
    int line = 0;
    std::vector<std::string> words;
    Options options;
    std::vector<std::string> rows;
    bool isClosed = true;  // false for a plan without its "end"

    // These throw for a word that is missing or cannot be read, and for an unknown option.
    template <class T>
    T Word(std::size_t index) const {
        T value{};
        if (index >= words.size()) throw StatementError("a word is missing after \"" + words.back() + "\"");
        if (!FromText(words[index], value)) throw StatementError("\"" + words[index] + "\" cannot be read");
        return value;
    }
    void Fill(Record auto& record) const {
        if (const std::string problem = Bind(options, record); !problem.empty()) throw StatementError(problem);
    }

    std::string Text() const;  // without remarks and spacing
};

std::vector<Statement> ReadStatements(std::string_view text);
