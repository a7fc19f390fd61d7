// Commands for music and sounds, and for the dark between scenes.

#include "core/audio/sound_manager.h"
#include "core/game/game_system.h"
#include "core/game/global_param.h"
#include "core/scenes/scene_change_manager.h"
#include "data/excel.h"
#include "script/scp_commands.h"
#include "script/scp_func.h"
#include "tables/BGM.h"
#include "tables/BGMLabel.h"
#include "tables/SE.h"
#include "tables/SceneFile.h"

namespace {

constexpr float change = 0.5f;  // seconds from one track to the next

SoundManager& Sounds() { return *SoundManager::I(); }
float Share(ScpCall& call) { return static_cast<float>(call.Number()) / 100; }

// An unknown track, which already logged, changes nothing.
int PlayMusic(ScpCall& call) {
    if (const auto* track = Excel::I()->GetDataBGM(call.Text(), true)) Sounds().PlayBGM(track->BGMLabel, change);
    return 0;
}

int PlayMusicSoftly(ScpCall& call) {
    const auto* track = Excel::I()->GetDataBGM(call.Text(), true);
    const float seconds = call.Decimal(), volume = Share(call);
    if (track) Sounds().PlayBGM(track->BGMLabel, seconds, volume);
    return 0;
}

int StopMusic(ScpCall& call) {
    Sounds().StopBGM(call.Decimal());
    return 0;
}

int PlayMusicOfScene(ScpCall& call) {
    call.Text();
    const SceneFileLabel scene = GlobalParam::I()->activeSceneLabel;
    const BGMLabel track = scene == SceneFileLabel::NONE ? BGMLabel::NONE : Excel::I()->GetData(scene).BGM;
    if (track != BGMLabel::NONE) Sounds().PlayBGM(track, change);
    return 0;
}

int PlayEffect(ScpCall& call) {
    const auto* sound = Excel::I()->GetDataSE(call.Text(), true);
    const float volume = Share(call);
    if (sound) Sounds().PlaySE(sound->SELabel, 0, volume);
    return 0;
}

int StopSounds(ScpCall& call) {
    Sounds().StopAllSE(call.Decimal());
    return 0;
}

int Vibrate(ScpCall& call) {
    GameSystem::I()->SetVibration(call.Number());
    return 0;
}

int Brighten(ScpCall& call) {
    const ScpFade fade = call.Fade();
    SceneChangeManager::I()->StartFadeIn(fade.seconds, fade.color);
    return 0;
}

int Darken(ScpCall& call) {
    const ScpFade fade = call.Fade();
    Sounds().FadeOutBGM(fade.seconds, 0, false);
    SceneChangeManager::I()->StartFadeOut(fade.seconds, fade.color);
    return 0;
}

bool HasFaded(ScpCall&) { return !SceneChangeManager::I()->isFade(); }

constexpr ScpHandler sounds[] = {
    {"BGM", PlayMusic},     {"BGM_FADE", PlayMusicSoftly},      {"BGM_STOP", StopMusic},
    {"SE", PlayEffect},     {"MAP_BGM_PLAY", PlayMusicOfScene}, {"SE_ALL_STOP", StopSounds},
    {"VIBRATION", Vibrate},
};
constexpr ScpHandler fades[] = {{"FADE_IN", Brighten, HasFaded}, {"FADE_OUT", Darken, HasFaded}};

}  // namespace

void AddSoundAndFadeCommands() {
    ScpFuncSnd.Add(sounds);
    ScpFuncDsp.Add(fades);
}
