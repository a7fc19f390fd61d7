#pragma once

#include <array>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "scripts/messages.h"
#include "scripts/script.h"
#include "scripts/words.h"

// Turns the lines of a source into the steps of a script. What is wrong with a line is thrown as a ScriptProblem.
class ScriptCompiler {
public:
    ScriptCompiler(Tables& tables, Messages& messages, Script& script)
        : m_Tables(tables), m_Messages(messages), m_Script(script) {}

    void Compile(const std::vector<SourceWord>& words, int line);
    void Finish() const;  // everything that was opened is closed

private:
    struct Cast {
        std::string portrait;
        qLanguageText name;
    };
    struct Block {
        int line, number;
        bool hasElse = false;
    };
    // What the screen shows at this point of the source.
    struct Stage {
        std::array<std::string, 2> people;       // empty: nobody on that side
        std::array<std::string, 2> faces;        // empty: unknown, since branches met
        std::size_t lastSide = 1;                // of the last speaker; a newcomer takes the other one
        std::optional<std::string> highlighted;  // unknown where branches meet
    };

    void Statement(WordReader& words);
    void SetCast(WordReader& words);
    void Say(WordReader& words);
    void Speak(const std::string& who, const std::string& face, WordReader& words);
    void Tell(WordReader& words);
    void Highlight(const std::string& who);
    void ClearStage();
    void Choose(WordReader& words);
    void If(WordReader& words);
    void Else();
    void End();
    void BeginSkip();
    void EndSkip();
    void SetBraces(bool open);
    void Calculate(const std::string& flag, WordReader& words);

    void Call(eScpFunc family, WordReader& words, ScriptStep& step);
    const ScpCommand& ChooseCommand(eScpFunc family, const std::string& name, const WordReader& words) const;
    std::string Argument(const ScpArgument& argument, WordReader& words, ScriptStep& step);
    std::string Number(const ScpArgument& argument, WordReader& words, ScriptStep& step) const;
    std::string Row(std::string_view table, std::string word) const;
    void Condition(WordReader& words, ScriptStep& step);
    void Comparison(WordReader& words, ScriptStep& step);

    std::string NewMessage(WordReader& words, const qLanguageText& speaker);
    ScriptStep& Add(ScriptStep::Kind kind, std::vector<std::string> words = {});
    void Command(eScpFunc family, std::vector<SourceWord> rest);
    void Go(const std::string& label);
    void Mark(eScpSystem word, const std::string& name);

    Tables& m_Tables;
    Messages& m_Messages;
    Script& m_Script;
    std::map<std::string, Cast, std::less<>> m_Cast;
    Stage m_Stage;
    std::vector<Block> m_Blocks;
    int m_Line = 0, m_Ifs = 0, m_Groups = 0;
    int m_SkipLine = 0, m_BraceLine = 0;  // where they were opened; 0: closed
};
