// The "scp" commands: they control the script itself, hand the opening over to party creation and read a few values.

#include "core/audio/sound_manager.h"
#include "core/common/system_define.h"
#include "core/game/global_param.h"
#include "core/publisher/open_page.h"
#include "core/scenes/scene_change_manager.h"
#include "core/scenes/scene_functions.h"
#include "engine/base/text/language.h"
#include "ports/field.h"
#include "script/scp_commands.h"
#include "script/scp_controller.h"
#include "script/scp_func.h"

namespace {

ScpController& Script() { return *ScpController::I(); }

int End(ScpCall&) {
    if (Script().EndFlag == eScpEnd::NONE) Script().EndFlag = eScpEnd::END;
    Script().PlaingFlag = eScpPlaing::END;
    return 0;
}

int EndWithEnding(ScpCall& call) {
    Script().EndFlag = eScpEnd::ENDING;
    return End(call);
}

template <bool shown>
int SetSkipButton(ScpCall&) {
    Script().ActiveSkipButton(shown);
    return 0;
}

int StartScene(ScpCall&) {
    if (Ports::Field::hasPlayer()) MFunc::SetUIEnable(false);
    Script().PlaingFlag = eScpPlaing::PLAING;
    return 0;
}

int ClearScene(ScpCall&) {
    Script().RemoveCharacters();
    SoundManager::I()->FadeOutBGM(SceneChangeManager::DEFAULT_FADE_TIME, 0, false);
    SceneChangeManager::I()->StartFadeOut();
    Script().PlaingFlag = eScpPlaing::LOADING;
    Script().ActiveSkipButton(false);
    return 0;
}

bool IsDark(ScpCall&) { return !SceneChangeManager::I()->isFade(); }

// Without the same-scene check: a second pass right after the first has to load the scene again.
template <eOpeningSeq pass>
int StartCreation(ScpCall&) {
    GlobalParam::I()->openingSeq = pass;
    SceneChangeManager::I()->SceneChange(NameOf(eSceneType::CharaCreate), false);
    return 0;
}

bool IsCreationDone(ScpCall&) {
    eOpeningSeq& opening = GlobalParam::I()->openingSeq;
    if (opening != eOpeningSeq::End) return false;
    Script().OnPointerUp();
    opening = eOpeningSeq::TownCheck;
    return true;
}

int EndOpening(ScpCall&) {
    GlobalParam::I()->openingSeq = eOpeningSeq::End;
    return 0;
}

int OpenReviewPage(ScpCall&) {
    OpenPage(BuildSettings::I().reviewUrl);
    return 0;
}

int SkipArgument(ScpCall& call) {
    call.Text();
    return 0;
}

int IsEnglish(ScpCall&) { return CurrentLanguage() == Language::EN; }
int IsVornaVersion(ScpCall&) { return SystemDefine::I().GetSystemDefineData("VORNA_VERSION"); }
int Zero(ScpCall&) { return 0; }

constexpr ScpHandler commands[] = {
    {"SKIP_START", SetSkipButton<true>},
    {"SKIP_HIDE", SetSkipButton<false>},
    {"LSTART", StartScene},
    {"LINIT", ClearScene, IsDark},
    {"VIEW_TUTORIAL", SkipArgument},
    {"PLAYER_CREATE", StartCreation<eOpeningSeq::PlayerCreate>, IsCreationDone},
    {"CHARA_CREATE", StartCreation<eOpeningSeq::CharaCreate>, IsCreationDone},
    {"OPENING_END", EndOpening},
    {"END", End},
    {"ENDING", EndWithEnding},
    {"OPEN_REVIEW_URL", OpenReviewPage},
    {"LANGUAGE", IsEnglish},
    {"GET_VORNA", IsVornaVersion},
    {"GET_IOS", Zero},
    {"GET_IOS10_3", Zero},
};

}  // namespace

void AddFlowCommands() { ScpFuncScp.Add(commands); }
