// The "twn" command and the event fades of "dsp".

#include "script/scp_scene.h"

#include <algorithm>

#include "core/game/global_param.h"
#include "core/scenes/scene_change_manager.h"
#include "data/excel.h"
#include "script/message_window_manager.h"
#include "script/scp_commands.h"
#include "script/scp_func.h"
#include "tables/SceneFile.h"

bool ScpChangeScene(std::string_view rowName) {
    const auto* scene = Excel::I()->GetDataSceneFile(rowName, true);
    if (!scene) {
        Log::Error("{} scene is none", rowName);
        return false;
    }
    GlobalParam& game = *GlobalParam::I();
    game.mapStartPoint = MapPointLinkLabel::NONE;
    game.activeSceneLabel = scene->SceneFileLabel;
    game.mapEnemyList.clear();
    game.activeEvent.clear();
    game.activeForcusEvent.clear();
    game.mapInitEnable = false;
    SceneChangeManager::I()->SceneChange(scene->SceneName, true);
    return true;
}

bool ScpIsSceneReady() { return SceneChangeManager::I()->isIdle() || SceneChangeManager::I()->isFadeWait(); }

namespace {

int LoadTown(ScpCall& call) {
    ScpChangeScene(call.Text());
    call.Text();
    return 0;
}

bool IsTownReady(ScpCall&) { return ScpIsSceneReady(); }

// An event fade covers the scene but not the message window. There is one at a time. Both kinds start at full colour,
// so fading out only holds the line.
struct {
    float endAlpha = 0;
    float time = 0, lifeTime = 0;  // seconds
} eventFade;

template <int endAlpha>
int StartEventFade(ScpCall& call) {
    const ScpFade fade = call.Fade();
    Image& cover = *MessageWindowManager::I()->eventFadeImage;
    cover.takesTouches = true;
    cover.color = fade.color;
    eventFade = {.endAlpha = endAlpha, .lifeTime = fade.seconds};
    return 0;
}

bool StepEventFade(ScpCall&) {
    eventFade.time += World::Current().clock.Delta();
    const float progress = eventFade.lifeTime > 0 ? std::min(eventFade.time / eventFade.lifeTime, 1.0f) : 1;
    MessageWindowManager::I()->eventFadeImage->color.a = 1 + progress * (eventFade.endAlpha - 1);
    return progress >= 1;
}

constexpr ScpHandler towns[] = {{"LOAD", LoadTown, IsTownReady}};
constexpr ScpHandler fades[] = {{"EVENT_FADE_IN", StartEventFade<0>, StepEventFade},
                                {"EVENT_FADE_OUT", StartEventFade<1>, StepEventFade}};

}  // namespace

void AddSceneCommands() {
    ScpFuncTwn.Add(towns);
    ScpFuncDsp.Add(fades);
}
