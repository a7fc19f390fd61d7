#pragma once

#include "engine/base/text/fields.h"

// The fixed words of stored scripts: the names of these values. They are compared exactly.

// The first word of a command.
enum class eScpFunc {
    none,
    scp,
    msg,
    chara,
    bup,
    map,
    snd,
    wit,
    dsp,
    csl,
    sel,
    img,
    jmp,
    itm,
    eft,
    twn,
    qst,
    LIST_MAX
};
ENUM_NAMES(eScpFunc, "none", "scp", "msg", "chara", "bup", "map", "snd", "wit", "dsp", "csl", "sel", "img", "jmp",
           "itm", "eft", "twn", "qst")

enum class eScpSystem {
    CHK_TBL_LBL,    // a line that does nothing: the target of jumps
    CHK_TBL_SYS,    // likewise, of those who start scripts
    CHK_TBL_IF,     // conditions, then CHK_TBL_FUNC2 and a command
    CHK_TBL_GO,     // a jump
    CHK_TBL_FUNC1,  // a placeholder for a token that is not read
    CHK_TBL_FUNC2,  // ends conditions, and the answers of a choice
    CHK_TBL_ADD,
    CHK_TBL_SUB,
    CHK_TBL_MUL,
    CHK_TBL_DIV,
    CHK_TBL_ROBIG,  // right >= left
    CHK_TBL_LOBIG,  // left >= right
    CHK_TBL_NG,
    CHK_TBL_OK,
    CHK_TBL_SET,
    CHK_TBL_RBIG,  // left < right
    CHK_TBL_LBIG,  // left > right
    CHK_TBL_STACK1,
    CHK_TBL_STACK2,
    CHK_TBL_AND,
    CHK_TBL_OR,
    MAX
};
ENUM_NAMES(eScpSystem, "CHK_TBL_LBL", "CHK_TBL_SYS", "CHK_TBL_IF", "CHK_TBL_GO", "CHK_TBL_FUNC1", "CHK_TBL_FUNC2",
           "CHK_TBL_ADD", "CHK_TBL_SUB", "CHK_TBL_MUL", "CHK_TBL_DIV", "CHK_TBL_ROBIG", "CHK_TBL_LOBIG", "CHK_TBL_NG",
           "CHK_TBL_OK", "CHK_TBL_SET", "CHK_TBL_RBIG", "CHK_TBL_LBIG", "CHK_TBL_STACK1", "CHK_TBL_STACK2",
           "CHK_TBL_AND", "CHK_TBL_OR")
