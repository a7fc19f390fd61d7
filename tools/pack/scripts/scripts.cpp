#include "scripts/scripts.h"

#include <algorithm>
#include <filesystem>

#include "engine/base/storage/whole_file.h"
#include "engine/base/text/json.h"
#include "engine/base/text/text_values.h"
#include "scripts/checks.h"
#include "scripts/compiler.h"
#include "scripts/groups.h"
#include "tables/ScpLabel.h"

std::optional<int> ScriptStep::WrittenNumber() const {
    if (writes.empty()) return std::nullopt;
    const auto end = std::span(words).last(3);
    int number = 0;
    const bool isSet = end[0] == writes && end[1] == NameOf(eScpSystem::CHK_TBL_SET) && FromText(end[2], number);
    return isSet ? std::optional(number) : std::nullopt;
}

int Script::Find(std::string_view labelName) const {
    const auto found =
        std::find_if(label.rbegin(), label.rend(), [&](const auto& each) { return each.name == labelName; });
    return found == label.rend() ? -1 : found->linePos;
}

ScpData Script::Stored() const {
    ScpData stored;
    stored.label = label;
    stored.sys = sys;
    for (const auto& step : steps) stored.line.push_back({.list = step.words});
    int end = static_cast<int>(steps.size());
    for (auto first = groups.rbegin(); first != groups.rend(); end = *first++)
        for (int i = *first; i < end; ++i) stored.line[static_cast<std::size_t>(i)].stackNum = end - i;
    return stored;
}

namespace {

// Hands the lines of a script to the compiler, and reports what is wrong with them at their place.
class SourceReader {
public:
    SourceReader(Pack& pack, const MapMarks& marks, ScriptCompiler& compiler)
        : m_Pack(pack), m_Marks(marks), m_Compiler(compiler) {}

    void Read(const std::string& file, std::string_view text) {
        if (!m_Given) m_File = file;
        for (int line = 1; !text.empty(); ++line) {
            const auto end = std::min(text.find('\n'), text.size());
            Attempt(file, line, [&] { ReadLine(ReadWords(text.substr(0, end)), line); });
            text.remove_prefix(std::min(end + 1, text.size()));
        }
    }
    void Finish(const std::string& file) {
        Attempt(file, 1, [&] { m_Compiler.Finish(); });
    }
    void ReadShared(const std::string& file) {
        if (std::filesystem::exists(m_Pack.content / file)) Read(file, ReadWhole(m_Pack.content / file));
    }
    bool IsGood() const { return m_IsGood; }

private:
    void Attempt(const std::string& file, int line, const auto& work) {
        try {
            work();
        } catch (const ScriptProblem& problem) {
            const std::string user = m_Given ? fmt::format(" ({}:{} uses this)", m_File, m_UseLine) : "";
            m_Pack.Error(file, line, problem.what() + user);
            m_IsGood = false;
        }
    }

    void ReadLine(std::vector<SourceWord> words, int line) {
        if (m_Given) FillIn(words);
        if (!words.empty() && words[0] == "use") return Use(words, line);
        m_Compiler.Compile(ExpandMarks(std::move(words), m_Marks), m_Given ? m_UseLine : line);
    }

    // "use NAME WORDS" is replaced by the lines of NAME.part, where $1 is the first of the words.
    void Use(const std::vector<SourceWord>& words, int line) {
        if (m_Given) throw ScriptProblem("a part cannot use another one");
        const std::string name = words.size() > 1 ? words[1].text : "", file = "scripts/" + name + ".part";
        if (!std::filesystem::exists(m_Pack.content / file))
            throw ScriptProblem(fmt::format("there is no part \"{}\"", name));
        m_Given = &words;
        m_UseLine = line;
        Read(file, ReadWhole(m_Pack.content / file));
        m_Given = nullptr;
    }

    void FillIn(std::vector<SourceWord>& words) const {
        for (SourceWord& word : words) {
            int number = 0;
            if (word.isText || !word.text.starts_with('$') || !FromText(word.text.substr(1), number)) continue;
            if (number < 1 || number + 1 >= std::ssize(*m_Given))
                throw ScriptProblem(fmt::format("{} is not given", word.text));
            word = (*m_Given)[static_cast<std::size_t>(number) + 1];
        }
    }

    Pack& m_Pack;
    const MapMarks& m_Marks;
    ScriptCompiler& m_Compiler;
    const std::vector<SourceWord>* m_Given = nullptr;  // the line that uses the part which is being read
    std::string m_File;                                // of the script
    int m_UseLine = 0;
    bool m_IsGood = true;
};

}  // namespace

std::optional<Script> CompileScript(Pack& pack, Tables& tables, Messages& messages, std::string name,
                                    std::string_view text, const MapMarks& marks) {
    Script script{name, "scripts/" + name + ".txt", {}, {}, {}, {}};
    ScriptCompiler compiler(tables, messages, script);
    SourceReader reader(pack, marks, compiler);
    reader.ReadShared("scripts/people.cast");
    reader.Read(script.file, text);
    reader.Finish(script.file);
    if (reader.IsGood() && script.steps.empty()) pack.Error(script.file, 1, "nothing happens in it");
    if (!reader.IsGood() || script.steps.empty()) return std::nullopt;
    FormGroups(pack, script);
    return script;
}

std::vector<Script> CompileScripts(Pack& pack, Tables& tables, const MapMarks& marks) {
    const auto files = FilesIn(pack.content / "scripts", ".txt");
    if (files.empty()) return {};

    Messages messages(tables);
    std::vector<Script> scripts;
    for (const auto& file : files) {
        ScpLabel label{};
        if (!FromText(file.stem().string(), label) || label == ScpLabel::NONE) {
            pack.Error(pack.Place(file), 1, "the table Scp has no row of that name");
            continue;
        }
        const auto script = CompileScript(pack, tables, messages, file.stem(), ReadWhole(file), marks);
        if (!script) continue;
        tables.Scp.Use(label).FilePath = script->name;
        pack.Add("scp", script->name + ".json", Json::Write(script->Stored()));
        pack.Provide("scp/" + script->name);
        scripts.push_back(*script);
    }
    CheckScripts(pack, tables, scripts);
    return scripts;
}
