// Commands that lead the script itself.

#include "script/scp_commands.h"
#include "script/scp_controller.h"
#include "script/scp_func.h"

namespace {

int End(ScpCall&) {
    auto& script = *ScpController::I();
    if (script.EndFlag == eScpEnd::NONE) script.EndFlag = eScpEnd::END;
    script.PlaingFlag = eScpPlaing::END;
    return 0;
}

int ShowSkipButton(ScpCall&) {
    ScpController::I()->ActiveSkipButton(true);
    return 0;
}

int HideSkipButton(ScpCall&) {
    ScpController::I()->ActiveSkipButton(false);
    return 0;
}

constexpr ScpHandler commands[] = {{"SKIP_START", ShowSkipButton}, {"SKIP_HIDE", HideSkipButton}, {"END", End}};

}  // namespace

void AddFlowCommands() { ScpFuncScp.Add(commands); }
