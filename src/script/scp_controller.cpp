/*
 * Starts event scripts. A table turns the label into a path, the JSON text found there becomes
 * script data, and this replaces whatever ran before, with its lines reset and the first group
 * made active. No line is executed here: later Update calls do that, guided by linePos and the
 * line states set here.
 */
#include "script/scp_controller.h"

#include <algorithm>
#include <cctype>

#include "core/game/game_system.h"
#include "core/packages/pool_resources.h"
#include "core/scenes/canvas_controllers.h"
#include "data/excel.h"
#include "engine/base/text/json.h"
#include "engine/base/text/log.h"
#include "ports/field.h"
#include "script/message_window_manager.h"
#include "script/scp_day_change.h"
#include "tables/Scp.h"

namespace {

std::optional<ScpData> Load(ScpLabel label) {
    const std::string& path = Excel::I()->GetData(label).FilePath;
    const auto isPlain = [](char letter) { return std::isalnum(static_cast<unsigned char>(letter)) || letter == '_'; };
    // A name may hold letters, digits and underscores; one with a slash or a dot is treated like
    // an empty cell, as no script.
    if (path.empty() || !std::ranges::all_of(path, isPlain)) {
        Log::Error("{} has no script", NameOf(label));
        return std::nullopt;
    }
    const auto text = Pool_Resources::I().Load2Data<std::string>("scp", path);
    if (!text) return std::nullopt;  // already logged
    ScpData script;
    if (const std::string problem = Json::Read(*text, script); !problem.empty()) {
        Log::Error("script {}: {}", path, problem);
        return std::nullopt;
    }
    return script;
}

}  // namespace

void ScpController::OnAwake() {
    if (!MessageWindowManager::IsActive(false))
        Pool_Resources::I().Load2Create("ui_template", "MessageWindowManager", &ScpCanvasController::I()->GetObject());
}

bool ScpController::SetData(ScpLabel label, Callback<> callback) {
    if (auto script = Load(label); script && MessageWindowManager::IsActive(false)) {
        SetData(std::move(*script), std::move(callback));
        return true;
    }
    // CloseSystem clears m_MissingCallback too, so the new callback must be stored after it.
    // Update calls it later, which lets the caller see the false result first.
    if (isEnable()) CloseSystem();
    activeData = nullptr;
    m_MissingCallback = std::move(callback);
    return false;
}

void ScpController::SetData(ScpData script, Callback<> callback) {
    const bool onMap = Ports::Field::hasPlayer();
    if (onMap) Ports::Field::SetFreezeFlag(true, true);
    auto& window = *MessageWindowManager::I();
    window.TapWaitEnd();

    m_EndCallback = std::move(callback);
    activeData = std::make_unique<ScpCopyData>(std::move(script));
    // InitData must run before SetStateActive: it sets linePos to -1 and the lines to init, which
    // would undo the activation of the first group.
    InitData();
    SetStateActive(0);
    EndFlag = eScpEnd::NONE;
    m_SkippedDark = false;
    PlaingFlag = eScpPlaing::NONE;
    JumpScp.clear();
    MessageSeq = eMsgSeq::INIT;

    window.SetActive(true);
    window.windowBase->StartAnimation(eUIAnimationPlayType::START, false);
    window.nameWindow->SetActive(false);
    ActiveSkipButton(false);
    RemovePictures();
    if (onMap) {
        Ports::Field::SetEventFlag(true);
        Ports::Field::SetObstacleQuality(false);
    }
    GameSystem::I()->SetEscapeCallback(nullptr);
    m_Taping = false;
}

void ScpController::InitData() {
    // CleanUp uses this as well: activeData stays in memory after a script, and the -1 is what
    // makes isEnable false then.
    activeData->linePos = -1;
    for (auto& line : activeData->line) {
        line.state = eScpLineState::init;
        line.listPos = 0;
    }
}

void ScpController::FuncDayChange() { ScpDayChange::Func(); }

bool ScpController::isEnable() const {
    return activeData &&
           (skipFlag || (activeData->linePos >= 0 && activeData->linePos < static_cast<int>(activeData->line.size())));
}
