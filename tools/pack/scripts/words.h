#pragma once

#include <string>
#include <string_view>
#include <vector>

// A word of a script's source, or a text in quotes.
struct SourceWord {
    std::string text;
    bool isText = false;

    bool operator==(std::string_view other) const { return !isText && text == other; }
};

// Words are separated by blanks; brackets, colons, bars and semicolons are words of their own. A # begins a comment at
// the start of a line or after a blank. In texts \" is a quote and \n a new line.
std::vector<SourceWord> ReadWords(std::string_view line);

// Reads the words of a statement one after another; what is missing or wrong is thrown as a ScriptProblem.
class WordReader {
public:
    explicit WordReader(const std::vector<SourceWord>& words) : m_Words(words) {}

    bool AtEnd() const { return m_Next == m_Words.size(); }
    bool Sees(std::string_view word) const { return !AtEnd() && m_Words[m_Next] == word; }
    bool SeesText() const { return !AtEnd() && m_Words[m_Next].isText; }
    bool Take(std::string_view word) { return Sees(word) && ++m_Next > 0; }

    std::string Word(std::string_view what);  // what: for the message, when there is none
    std::string Text(std::string_view what);
    void Expect(std::string_view word);
    void ExpectEnd() const;

private:
    const std::vector<SourceWord>& m_Words;
    std::size_t m_Next = 0;
};
