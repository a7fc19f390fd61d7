// The statements that move portraits by themselves: a speaker's name, "tell" and "clear".

#include <algorithm>
#include <fmt/core.h>

#include "scripts/compiler.h"

namespace {

// The first speaker of a conversation takes the first side.
const std::array<std::string, 2> sides{"RIGHT", "LEFT"};

}  // namespace

void ScriptCompiler::Speak(const std::string& who, const std::string& face, WordReader& words) {
    // Before the braces open, so that a mistake in it is the only one reported.
    std::string message = NewMessage(words, m_Cast.at(who).name);
    auto side = static_cast<std::size_t>(std::ranges::find(m_Stage.people, who) - m_Stage.people.begin());
    const bool enters = side == sides.size();
    if (enters) {
        if (!m_Blocks.empty()) throw ScriptProblem(fmt::format("{} would enter in one branch only", who));
        side = 1 - m_Stage.lastSide;
        m_Stage.people[side] = who;
    }
    m_Stage.lastSide = side;
    Highlight(who);
    // The window opens while the portrait enters, because it has to cover the portrait's lower edge.
    const bool needsBraces = enters && m_BraceLine == 0;
    if (needsBraces) SetBraces(true);
    if (enters) Command(eScpFunc::bup, {{sides[side]}, {"MOVE_IN"}, {who}, {face}});
    if (!enters && m_Stage.faces[side] != face) Command(eScpFunc::bup, {{sides[side]}, {"FACE"}, {face}});
    m_Stage.faces[side] = face;
    Command(eScpFunc::msg, {{"SET"}, {std::move(message)}});
    if (needsBraces) SetBraces(false);
}

void ScriptCompiler::Tell(WordReader& words) {
    Highlight("");
    Command(eScpFunc::msg, {{"SET"}, {NewMessage(words, {})}});
}

void ScriptCompiler::Highlight(const std::string& who) {
    if (std::exchange(m_Stage.highlighted, who) == who) return;
    for (std::size_t side = 0; side < sides.size(); ++side)
        if (const auto& person = m_Stage.people[side]; !person.empty())
            Command(eScpFunc::bup, {{sides[side]}, {"ACTIVE"}, {person == who ? "TRUE" : "FALSE"}});
}

void ScriptCompiler::ClearStage() {
    if (!m_Blocks.empty()) throw ScriptProblem("the portraits would leave in one branch only");
    SetBraces(true);
    for (std::size_t side = 0; side < sides.size(); ++side)
        if (!m_Stage.people[side].empty()) Command(eScpFunc::bup, {{sides[side]}, {"MOVE_OUT"}});
    Command(eScpFunc::msg, {{"CLOSE"}});
    SetBraces(false);
    m_Stage = {};
}
