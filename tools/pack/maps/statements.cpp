#include "maps/statements.h"

#include <sstream>

namespace {

Statement Split(std::string_view text, int line) {
    Statement statement{line};
    for (const std::string_view word : SplitWords(text)) {
        if (word.starts_with('#')) break;
        if (const auto equals = word.find('='); equals != word.npos && !statement.words.empty())
            statement.options[std::string(word.substr(0, equals))] = word.substr(equals + 1);
        else
            statement.words.emplace_back(word);
    }
    return statement;
}

}  // namespace

std::string Statement::Text() const {
    std::string text;
    for (const std::string& word : words) text += word + " ";
    for (const auto& [name, value] : options) text += name + "=" + value + " ";
    for (const std::string& row : rows) text += "\n" + row;
    return text + "\n";
}

std::vector<Statement> ReadStatements(std::string_view text) {
    std::vector<Statement> statements;
    std::istringstream lines{std::string(text)};
    int number = 0;
    for (std::string line; std::getline(lines, line);) {
        ++number;
        if (!statements.empty() && !statements.back().isClosed) {
            if (Trim(line) == "end")
                statements.back().isClosed = true;
            else
                statements.back().rows.emplace_back(Trim(line));
        } else if (Statement statement = Split(line, number); !statement.words.empty()) {
            statement.isClosed = statement.words[0] != "ground" && statement.words[0] != "things";
            statements.push_back(std::move(statement));
        }
    }
    return statements;
}
