#include "scripts/compiler.h"

#include <algorithm>
#include <fmt/core.h>

#include "engine/base/text/text_values.h"
#include "texts.h"

namespace {

using Kind = ScriptStep::Kind;

const std::string unread(NameOf(eScpSystem::CHK_TBL_FUNC1));

std::string Stored(eScpSystem word) { return std::string(NameOf(word)); }

// The label behind a block's part; no source can write its blanks.
std::string PartOf(int block, std::string_view part) { return fmt::format("if {} {}", block, part); }

// "pite.glad": the speaker, and the number of the face in the portrait's list.
std::pair<std::string, std::string> WithFace(const std::string& speaker) {
    constexpr std::array<std::string_view, 4> faces{"", "glad", "worried", "angry"};
    const auto dot = std::min(speaker.find('.'), speaker.size());
    const std::string face = speaker.substr(std::min(dot + 1, speaker.size()));
    const auto known = std::ranges::find(faces, face);
    if (known == faces.end() && face.find_first_not_of("0123456789") != face.npos)
        throw ScriptProblem(fmt::format("no face is called \"{}\"", face));
    return {speaker.substr(0, dot), known == faces.end() ? face : std::to_string(known - faces.begin())};
}

void CheckTranslation(const qLanguageText& text) {
    if (const auto problem = TranslationProblem(text.ja, text.en); !problem.empty())
        throw ScriptProblem(std::string(problem));
}

}  // namespace

void ScriptCompiler::Compile(const std::vector<SourceWord>& words, int line) {
    m_Line = line;
    WordReader reader(words);
    if (reader.AtEnd()) return;
    Statement(reader);
    while (reader.Take(";")) Statement(reader);
    reader.ExpectEnd();
}

void ScriptCompiler::Statement(WordReader& words) {
    const std::string first = words.Word("a command");
    if (first == "cast") return SetCast(words);
    if (first == "say") return Say(words);
    if (const auto [who, face] = WithFace(first); m_Cast.contains(who)) return Speak(who, face, words);
    if (first == "tell") return Tell(words);
    if (first == "clear") return ClearStage();
    if (first == "choose") return Choose(words);
    if (first == "if") return If(words);
    if (first == "else") return Else();
    if (first == "end") return End();
    if (first == "skip") return BeginSkip();
    if (first == "endskip") return EndSkip();
    if (first == "{" || first == "}") return SetBraces(first == "{");
    if (first == "go") return Go(words.Word("the label"));
    if (first == "label") return Mark(eScpSystem::CHK_TBL_LBL, words.Word("the label's name"));
    if (first == "entry") return Mark(eScpSystem::CHK_TBL_SYS, words.Word("the entry's name"));
    if (EnumFromName<FlagLabel>(first)) return Calculate(first, words);
    const auto family = EnumFromName<eScpFunc>(first);
    if (!family || *family == eScpFunc::none) throw ScriptProblem(fmt::format("\"{}\" is no command", first));
    Call(*family, words, Add(Kind::Command));
}

ScriptStep& ScriptCompiler::Add(Kind kind, std::vector<std::string> words) {
    auto& step = m_Script.steps.emplace_back();
    step.kind = kind;
    step.line = m_Line;
    step.words = std::move(words);
    step.inSkip = m_SkipLine > 0;
    step.braces = m_BraceLine > 0 ? m_Groups : 0;
    return step;
}

void ScriptCompiler::SetCast(WordReader& words) {
    const std::string id = words.Word("the speaker's short name");
    Cast cast{Row("Bustup", words.Word("the portrait")), {}};
    cast.name.ja = words.Text("the Japanese name");
    cast.name.en = words.Text("the English name");
    if (!m_Cast.try_emplace(id, cast).second) throw ScriptProblem(fmt::format("{} is cast already", id));
    CheckTranslation(cast.name);  // last: the script's lines need the speaker anyway
}

std::string ScriptCompiler::NewMessage(WordReader& words, const qLanguageText& speaker) {
    qLanguageText text;
    text.ja = words.Text("the Japanese text");
    text.en = words.Text("the English text");
    CheckTranslation(text);
    for (const std::string& each : {text.ja, text.en})
        if (const auto mark = FindUnknownMark(each); !mark.empty())
            throw ScriptProblem(fmt::format("no name belongs to the mark in \"{}\"", mark));
    constexpr std::string_view story = "MainEvent_";
    if (!m_Script.name.starts_with(story))
        throw ScriptProblem("only main events have lines of their own: name one of the message tables");
    return m_Messages.Add(m_Script.name.substr(story.size()), text, speaker);
}

void ScriptCompiler::Say(WordReader& words) {
    const std::string who = words.Word("the speaker");
    if (!words.SeesText()) return Command(eScpFunc::msg, {{"SET"}, {who}});
    const auto [name, face] = WithFace(who);
    const auto cast = m_Cast.find(name);
    if (cast == m_Cast.end()) throw ScriptProblem(fmt::format("{} is not cast", who));
    if (name != who) Command(eScpFunc::bup, {{"RIGHT"}, {"FACE"}, {face}});
    Command(eScpFunc::msg, {{"SET"}, {NewMessage(words, cast->second.name)}});
}

void ScriptCompiler::Choose(WordReader& words) {
    const std::string flag = words.Word("the flag for the answer");
    std::vector<SourceWord> answers{{"SET"}};
    do answers.push_back({NewMessage(words, {})});
    while (words.Take("|"));
    Command(eScpFunc::sel, answers);
    const std::vector<SourceWord> answer{{"="}, {"sel"}, {"GET"}};
    WordReader reader(answer);
    Calculate(flag, reader);
}

void ScriptCompiler::Command(eScpFunc family, std::vector<SourceWord> rest) {
    WordReader reader(rest);
    Call(family, reader, Add(Kind::Command));
}

void ScriptCompiler::Go(const std::string& label) {
    Add(Kind::Go, {Stored(eScpSystem::CHK_TBL_GO), unread, label}).target = label;
}

void ScriptCompiler::Mark(eScpSystem word, const std::string& name) {
    auto& list = word == eScpSystem::CHK_TBL_SYS ? m_Script.sys : m_Script.label;
    if (std::ranges::find(list, name, &ScpLabelData::name) != list.end() && name != "SKIP_STOP")
        throw ScriptProblem(fmt::format("{} is defined further up too", name));
    m_Stage.highlighted.reset();
    m_Stage.faces = {};
    list.push_back({static_cast<int>(m_Script.steps.size()), name});
    Add(Kind::Marker, {Stored(word), unread, name}).target = name;
}

// One command behind the colon is in the condition's own line; a block is between jumps.
void ScriptCompiler::If(WordReader& words) {
    ScriptStep condition;
    Condition(words, condition);
    const bool isBlock = !words.Take(":");
    const std::size_t first = m_Script.steps.size();
    const int number = ++m_Ifs;
    if (isBlock)
        Go(PartOf(number, "then"));
    else
        Statement(words);
    if (m_Script.steps.size() != first + 1 || m_Script.steps[first].kind == Kind::Marker)
        throw ScriptProblem("one command may follow the colon: write a block with \"end\"");
    auto& step = m_Script.steps[first];
    step.words.insert(step.words.begin(), condition.words.begin(), condition.words.end());
    step.reads.insert(step.reads.end(), condition.reads.begin(), condition.reads.end());
    step.isConditional = true;
    if (!isBlock) return;
    Go(PartOf(number, "else"));
    Mark(eScpSystem::CHK_TBL_LBL, PartOf(number, "then"));
    m_Blocks.push_back({m_Line, number});
}

void ScriptCompiler::Else() {
    if (m_Blocks.empty() || m_Blocks.back().hasElse) throw ScriptProblem("\"else\" without its \"if\"");
    Go(PartOf(m_Blocks.back().number, "end"));
    Mark(eScpSystem::CHK_TBL_LBL, PartOf(m_Blocks.back().number, "else"));
    m_Blocks.back().hasElse = true;
}

void ScriptCompiler::End() {
    if (m_Blocks.empty()) throw ScriptProblem("\"end\" without its \"if\"");
    const Block block = m_Blocks.back();
    m_Blocks.pop_back();
    Mark(eScpSystem::CHK_TBL_LBL, PartOf(block.number, block.hasElse ? "end" : "else"));
}

void ScriptCompiler::BeginSkip() {
    if (m_SkipLine > 0) throw ScriptProblem(fmt::format("\"skip\" from line {} is open", m_SkipLine));
    m_SkipLine = m_Line;
    Command(eScpFunc::scp, {{"SKIP_START"}});
}

void ScriptCompiler::EndSkip() {
    if (m_SkipLine == 0) throw ScriptProblem("\"endskip\" without its \"skip\"");
    m_SkipLine = 0;
    // Hidden first: a skip from the mark itself would run on to the next scene's end.
    Command(eScpFunc::scp, {{"SKIP_HIDE"}});
    Mark(eScpSystem::CHK_TBL_LBL, "SKIP_STOP");
}

void ScriptCompiler::SetBraces(bool open) {
    if (open == (m_BraceLine > 0)) throw ScriptProblem(open ? "braces cannot be nested" : "\"}\" without its \"{\"");
    m_BraceLine = open ? m_Line : 0;
    if (open) ++m_Groups;
}

void ScriptCompiler::Finish() const {
    const auto tell = [](int line, std::string_view what) {
        if (line > 0) throw ScriptProblem(fmt::format("\"{}\" from line {} is still open", what, line));
    };
    tell(m_Blocks.empty() ? 0 : m_Blocks.back().line, "if");
    tell(m_SkipLine, "skip");
    tell(m_BraceLine, "{");
}
