#pragma once

#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "engine/stage/render/color.h"
#include "script/language/scp_data.h"
#include "script/language/words.h"

struct ScpFade {
    float seconds;
    Color color;
};

// One call of a command: it reads its arguments one after another. A missing one reads as an empty text.
class ScpCall {
public:
    explicit ScpCall(ScpLineData& line) : m_Line(line) {}

    std::string_view Text();
    int Number();
    float Decimal();
    ScpFade Fade();  // four numbers: milliseconds, red, green, blue
    bool HasMore() const { return m_Line.listPos < static_cast<int>(m_Line.list.size()); }

    int side = 0;  // of a portrait: 0 left, 1 right

private:
    ScpLineData& m_Line;
};

// What a command does.
struct ScpHandler {
    std::string_view name;
    int (*begin)(ScpCall&);              // returns its value, or 0
    bool (*isDone)(ScpCall&) = nullptr;  // of one that waits: asked from the next frame on
};

// A family of commands: "msg", any token, the command's name, its arguments. Any folder may add handlers in its Install
// function. A command of the language without a handler is logged and does nothing.
class ScpFunc {
public:
    constexpr explicit ScpFunc(eScpFunc family) : m_Family(family) {}

    void Add(std::span<const ScpHandler> handlers);  // each replaces an earlier one of its name
    const ScpHandler* FindHandler(std::string_view name) const;

    // One step of the command at the line's cursor. One that waits leaves the cursor where it was.
    int func(ScpCopyData& scp_data, int line_pos) const;

private:
    void Report(std::string_view name) const;

    eScpFunc m_Family;
    std::vector<ScpHandler> m_Handlers;
};

extern ScpFunc ScpFuncScp, ScpFuncMsg, ScpFuncChara, ScpFuncBup, ScpFuncMap, ScpFuncSnd, ScpFuncWit, ScpFuncDsp,
    ScpFuncSel, ScpFuncImage, ScpFuncItm, ScpFuncEft, ScpFuncTwn, ScpFuncQst;

const ScpFunc* FindScpFunc(eScpFunc family);  // null for none, "csl" and "jmp", which read no command

// One comparison at the line's cursor, which moves behind it.
namespace ScpFuncIF {
bool func(ScpCopyData& scp_data, int line_pos);
}

// One step of flag arithmetic: applies the operator and operand at the line's cursor. With fewer than these two left it
// returns the value unchanged and leaves the cursor. Returns nothing for a division that has no result.
namespace ScpFuncFlag {
std::optional<int> func(ScpCopyData& scp_data, int line_pos, int now_param);
}
