#include "core/scene_functions.h"

#include <algorithm>

#include "core/global_define.h"
#include "core/global_param.h"
#include "core/ports.h"
#include "data/excel.h"
#include "engine/base/world.h"
#include "tables/SceneFile.h"

namespace {

void ShowWhetherAnEventWaits() { ThePorts().field.SetOKButtonInteractable(!GlobalParam::I()->activeEvent.empty()); }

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

Color MCharaParam::GetRegistColor(int value) {
    if (value >= 100) return GlobalDefine::FCOLOR_RED();
    return value < 0 ? GlobalDefine::FCOLOR_BLUE() : GlobalDefine::FCOLOR_WHITE();
}
