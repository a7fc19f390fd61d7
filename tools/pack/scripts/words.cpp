#include "scripts/words.h"

#include <fmt/core.h>

#include "scripts/script.h"

namespace {

constexpr std::string_view blanks = " \t\r", signs = "(){}|;:";

// A text in quotes; `at` moves behind it.
std::string ReadText(std::string_view line, std::size_t& at) {
    std::string text;
    for (++at; at < line.size() && line[at] != '"'; ++at) {
        if (line[at] == '\\' && at + 1 < line.size())
            text += line[++at] == 'n' ? '\n' : line[at];
        else
            text += line[at];
    }
    if (at == line.size()) throw ScriptProblem("a text without its closing quote");
    ++at;
    return text;
}

}  // namespace

std::vector<SourceWord> ReadWords(std::string_view line) {
    std::vector<SourceWord> words;
    for (std::size_t at = 0; (at = line.find_first_not_of(blanks, at)) != line.npos;) {
        if (line[at] == '#') break;
        if (line[at] == '"') {
            words.push_back({ReadText(line, at), true});
            continue;
        }
        const bool isSign = signs.find(line[at]) != signs.npos;
        const std::size_t end = isSign ? at + 1 : std::min(line.size(), line.find_first_of(" \t\r(){}|;:\"", at));
        words.push_back({std::string(line.substr(at, end - at))});
        at = end;
    }
    return words;
}

std::string WordReader::Word(std::string_view what) {
    if (AtEnd() || SeesText()) throw ScriptProblem(fmt::format("{} is missing", what));
    return m_Words[m_Next++].text;
}

std::string WordReader::Text(std::string_view what) {
    if (!SeesText()) throw ScriptProblem(fmt::format("{} is missing: write it in straight quotes", what));
    return m_Words[m_Next++].text;
}

void WordReader::Expect(std::string_view word) {
    if (!Take(word)) throw ScriptProblem(fmt::format("\"{}\" is missing", word));
}

void WordReader::ExpectEnd() const {
    if (!AtEnd()) throw ScriptProblem(fmt::format("\"{}\" is too much", m_Words[m_Next].text));
}
