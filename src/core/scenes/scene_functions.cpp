#include "core/scenes/scene_functions.h"

#include <algorithm>

#include "core/audio/sound_manager.h"
#include "core/game/global_define.h"
#include "core/game/global_param.h"
#include "core/packages/pool_resources.h"
#include "data/excel.h"
#include "engine/base/objects/world.h"
#include "ports/field.h"
#include "state/current_options.h"
#include "tables/Effect.h"
#include "tables/SceneFile.h"

namespace {

void ShowWhetherAnEventWaits() { Ports::Field::SetOKButtonInteractable(!GlobalParam::I()->activeEvent.empty()); }

SceneFileLabel FindScene(const std::string& name) {
    for (int i = 1; i < SceneFileLabel::Num; ++i)
        if (const auto label = static_cast<SceneFileLabel>(i); Excel::I()->GetData(label).SceneName == name)
            return label;
    return SceneFileLabel::NONE;
}

}  // namespace

void MFunc::FindNowMapScene() {
    auto& label = GlobalParam::I()->activeSceneLabel;
    for (const std::string& name : World::Current().LoadedScenes())
        if (!label) label = FindScene(name);
}

void MFunc::ActiveEvent_Set(Ref<MapEventBase> event) {
    auto& events = GlobalParam::I()->activeEvent;
    if (std::find(events.begin(), events.end(), event) == events.end()) events.push_back(std::move(event));
    ShowWhetherAnEventWaits();
}

void MFunc::ActiveEvent_Remove(Ref<MapEventBase> event) {
    std::erase_if(GlobalParam::I()->activeEvent, [&](const auto& other) { return !other || other == event; });
    ShowWhetherAnEventWaits();
}

void MFunc::SetUIEnable(bool flag) {
    const OptionData& options = GlobalStaticParam::OptionData();
    Ports::Field::ShowCommandBar(flag);
    Ports::Field::ShowMinimap(flag);
    if (flag && options.padMode == PAD_MODE::JOY_STICK)
        Ports::Field::ShowStick(options.joyStickType, options.joyStickPosition, options.padSize);
    else
        Ports::Field::HideStick();
    Ports::Field::ShowMapImages(flag);
}

void MFunc::SetLayerRecursively(Object& object, int layer) { object.SetLayer(layer); }

Object* MFunc::CreateEffect(EffectLabel label, eCharacterType side, Object* parent, bool withSounds) {
    const auto& row = Excel::I()->GetData(label);
    const std::string& name = row.FilePath[side == eCharacterType::Player ? 0 : 1];
    Object* effect = name.empty() ? nullptr : Pool_Resources::I().Load2Create("effect", name, parent);
    if (!effect) return nullptr;
    effect->place.position.y += static_cast<float>(row.EffectPosition);
    if (row.MaxTime != -1) World::Current().DestroyAfter(effect, row.MaxTime);
    for (std::size_t i = 0; withSounds && i < row.SE.size(); ++i)
        if (row.SE[i] && SoundManager::IsActive(false)) SoundManager::I()->PlaySE(row.SE[i], row.SEDelay[i]);
    return effect;
}

Color MCharaParam::GetRegistColor(int value) {
    if (value >= 100) return GlobalDefine::FCOLOR_RED();
    return value < 0 ? GlobalDefine::FCOLOR_BLUE() : GlobalDefine::FCOLOR_WHITE();
}
