/*
 * Finds and runs the commands of a script line. There is one global ScpFunc for each family,
 * filled with handlers through Add; the interpreter gets it from FindScpFunc and calls func, which
 * reads the command's name, runs its handler and sets the line's state. ScpCall works on the
 * line's own cursor, so reading an argument moves the line on.
 */
#include "script/scp_func.h"

#include <algorithm>

#include "engine/base/text/log.h"
#include "script/language/commands.h"
#include "script/scp_controller.h"

namespace {

// What the log calls a family; dsp goes without a name.
std::string_view LogName(eScpFunc family) {
    // Families can share a log name: an unknown bup command is reported as "meg", an itm one as
    // "chara".
    switch (family) {
        case eScpFunc::msg:
        case eScpFunc::bup:
            return "meg";
        case eScpFunc::itm:
        case eScpFunc::eft:
            return "chara";
        case eScpFunc::img:
            return "image";
        case eScpFunc::dsp:
            return "";
        case eScpFunc::qst:
            return "twn";
        default:
            return NameOf(family);
    }
}

}  // namespace

std::string_view ScpCall::Text() {
    if (!HasMore()) return {};
    return m_Line.list[static_cast<std::size_t>(m_Line.listPos++)];
}

int ScpCall::Number() {
    // The cursor moves even when the argument is missing, unlike in Text, so it can end up behind
    // the list.
    const int value = ScpController::I()->GetParam(m_Line);
    ++m_Line.listPos;
    return value;
}

float ScpCall::Decimal() {
    const float value = ScpController::I()->GetParamFloat(m_Line);
    ++m_Line.listPos;
    return value;
}

void ScpFunc::Add(std::span<const ScpHandler> handlers) {
    for (const ScpHandler& handler : handlers) {
        // Removing the old entry first keeps names unique. The vector may move its elements here,
        // so a pointer from FindHandler must not be kept across an Add.
        std::erase_if(m_Handlers, [&](const ScpHandler& known) { return known.name == handler.name; });
        m_Handlers.push_back(handler);
    }
}

const ScpHandler* ScpFunc::FindHandler(std::string_view name) const {
    const auto found = std::ranges::find(m_Handlers, name, &ScpHandler::name);
    return found == m_Handlers.end() ? nullptr : &*found;
}

ScpFade ScpCall::Fade() {
    // The numbers must be read in script order: 500, 255, 0, 51 gives 0.5 seconds and the color 1,
    // 0, 0.2 with full alpha.
    ScpFade fade{static_cast<float>(Number()) / 1000, {0, 0, 0, 1}};
    for (float* part : {&fade.color.r, &fade.color.g, &fade.color.b}) *part = static_cast<float>(Number()) / 255;
    return fade;
}

int ScpFunc::func(ScpCopyData& scp_data, int line_pos) const {
    ScpLineData& line = scp_data.line[static_cast<std::size_t>(line_pos)];
    // Kept for a command that waits. In a list of family, token, name, argument with the cursor at
    // 0, the name is read at 2 and the argument at 3; the wait puts the cursor back to 0, so the
    // next frame finds the family again.
    const int start = line.listPos;
    const bool begins = line.state != eScpLineState::check;
    line.listPos += 2;
    // Set in advance, so a command without a handler ends its line and cannot stall the group.
    line.state = eScpLineState::end;

    ScpCall call(line);
    std::string_view name = call.Text();
    // The side is an extra word before the name, taken only in families that have sides; elsewhere
    // LEFT would be looked up as a command.
    if (HasScpSides(m_Family) && (name == "LEFT" || name == "RIGHT")) {
        call.side = name == "RIGHT";
        name = call.Text();
    }
    const ScpHandler* handler = FindHandler(name);
    if (!handler) {
        Report(name);
        return 0;
    }
    // begin runs once. In later frames the value is 0 and isDone gets a fresh call whose cursor
    // stands at the first argument again.
    const int value = begins ? handler->begin(call) : 0;
    if (handler->isDone && (begins || !handler->isDone(call))) {
        line.state = eScpLineState::check;
        line.listPos = start;
    }
    return value;
}

void ScpFunc::Report(std::string_view name) const {
    const std::string_view family = LogName(m_Family);
    // Tells a word that the language knows but nobody handles from one it does not know at all.
    if (FindScpCommand(m_Family, name))
        Log::Error("script command without effect: {} {}", NameOf(m_Family), name);
    else
        Log::Error("None define {}{}type::{}", family, family.empty() ? "" : " ", name);
}

const ScpFunc* FindScpFunc(eScpFunc family) {
    switch (family) {
        case eScpFunc::scp:
            return &ScpFuncScp;
        case eScpFunc::msg:
            return &ScpFuncMsg;
        case eScpFunc::chara:
            return &ScpFuncChara;
        case eScpFunc::bup:
            return &ScpFuncBup;
        case eScpFunc::map:
            return &ScpFuncMap;
        case eScpFunc::snd:
            return &ScpFuncSnd;
        case eScpFunc::wit:
            return &ScpFuncWit;
        case eScpFunc::dsp:
            return &ScpFuncDsp;
        case eScpFunc::sel:
            return &ScpFuncSel;
        case eScpFunc::img:
            return &ScpFuncImage;
        case eScpFunc::itm:
            return &ScpFuncItm;
        case eScpFunc::eft:
            return &ScpFuncEft;
        case eScpFunc::twn:
            return &ScpFuncTwn;
        case eScpFunc::qst:
            return &ScpFuncQst;
        default:
            return nullptr;
    }
}

ScpFunc ScpFuncScp(eScpFunc::scp), ScpFuncMsg(eScpFunc::msg), ScpFuncChara(eScpFunc::chara), ScpFuncBup(eScpFunc::bup),
    ScpFuncMap(eScpFunc::map), ScpFuncSnd(eScpFunc::snd), ScpFuncWit(eScpFunc::wit), ScpFuncDsp(eScpFunc::dsp),
    ScpFuncSel(eScpFunc::sel), ScpFuncImage(eScpFunc::img), ScpFuncItm(eScpFunc::itm), ScpFuncEft(eScpFunc::eft),
    ScpFuncTwn(eScpFunc::twn), ScpFuncQst(eScpFunc::qst);
