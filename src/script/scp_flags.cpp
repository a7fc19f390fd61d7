/*
 * Evaluates the comparisons and the flag arithmetic of a script line. Both functions read their
 * tokens through a ScpCall, which moves the line's own cursor, so the interpreter can call them
 * again for the next condition or operator.
 */
#include <cstdint>

#include "engine/base/text/log.h"
#include "script/scp_controller.h"
#include "script/scp_func.h"

namespace {

ScpLineData& LineAt(ScpCopyData& scp_data, int line_pos) { return scp_data.line[static_cast<std::size_t>(line_pos)]; }

}  // namespace

bool ScpFuncIF::func(ScpCopyData& scp_data, int line_pos) {
    ScpCall call(LineAt(scp_data, line_pos));
    const int a = call.Number();
    const auto comparison = EnumFromName<eScpSystem>(call.Text());
    const int b = call.Number();
    // An unknown comparison word falls to MAX and counts as false, yet its three tokens are
    // consumed.
    switch (comparison.value_or(eScpSystem::MAX)) {
        case eScpSystem::CHK_TBL_OK:
            return a == b;
        case eScpSystem::CHK_TBL_NG:
            return a != b;
        case eScpSystem::CHK_TBL_LOBIG:
            return a >= b;
        case eScpSystem::CHK_TBL_ROBIG:
            return b >= a;
        case eScpSystem::CHK_TBL_LBIG:
            return a > b;
        case eScpSystem::CHK_TBL_RBIG:
            return a < b;
        default:
            return false;
    }
}

std::optional<int> ScpFuncFlag::func(ScpCopyData& scp_data, int line_pos, int now_param) {
    ScpLineData& line = LineAt(scp_data, line_pos);
    // An operator needs an operand behind it. With 5 tokens and the cursor at 4, one is left, so
    // nothing is read, and the unmoved cursor tells CalculateFlag to stop.
    if (line.listPos + 1 >= static_cast<int>(line.list.size())) return now_param;
    ScpCall call(line);
    const auto operation = EnumFromName<eScpSystem>(call.Text());
    // The operand may be a command instead of a number; then the command runs and its value is
    // used. The operator has to be read first, since CheckFuncType looks at the cursor.
    const eScpFunc family = ScpController::I()->CheckFuncType(line_pos);
    const int operand = family == eScpFunc::none ? call.Number() : ScpController::I()->UpdateFunc(family, line_pos);

    // 64 bits hold every result; what is outside of 32 wraps around.
    const std::int64_t now = now_param;
    switch (operation.value_or(eScpSystem::MAX)) {
        case eScpSystem::CHK_TBL_SET:
            return operand;
        case eScpSystem::CHK_TBL_ADD:
            return static_cast<int>(now + operand);
        case eScpSystem::CHK_TBL_SUB:
            return static_cast<int>(now - operand);
        case eScpSystem::CHK_TBL_MUL:
            return static_cast<int>(now * operand);
        case eScpSystem::CHK_TBL_DIV:
            // Besides zero, this refuses -2147483648 by -1, whose result 2147483648 is one too
            // large for an int.
            if (operand != 0 && now / operand <= INT32_MAX) return static_cast<int>(now / operand);
            Log::Error("script cannot divide {} by {}", now_param, operand);
            return std::nullopt;
        default:
            return now_param;
    }
}
