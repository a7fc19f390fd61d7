#include "debug/profiling_ui.h"

#include <fmt/format.h>

#include "core/common/system_define.h"
#include "core/game/global_param.h"
#include "core/game/global_static_param.h"
#include "core/platform/device.h"
#include "core/scenes/scene_change_manager.h"

void ProfilingUI::UpdateText() {
    updateTextText->SetText(GlobalStaticParam::GetSaveLanguage() == Language::JP ? "JP" : "EN");
}

void ProfilingUI::OnLanguageButton() {
    if (const auto* changer = SceneChangeManager::Find(); changer && changer->isFade()) return;
    const bool isJapanese = GlobalStaticParam::GetSaveLanguage() == Language::JP;
    GlobalStaticParam::SwitchLanguage(isJapanese ? Language::EN : Language::JP);
}

void ProfilingUI::Update() {
    if (!fpsObject->IsActive()) return;
    ++sumCount;
    const int second = static_cast<int>(World::Current().clock.RealTime());
    if (second == currentStartSec) return;

    std::string place;
    if (const auto* game = GlobalParam::Find())
        place = fmt::format("{} [ {} ]", NameOf(game->mapStartPoint), game->mapMode == MAP_MODE::HARD ? "H" : "N");
    frameRateText->SetText(fmt::format(" FPS : {} vSync : {}  MaxFPS : {}\n {}", sumCount, TheDevice().VerticalSync(),
                                       TheDevice().targetFrameRate, place));
    sumCount = 0;
    currentStartSec = second;
}

void ProfilingMeter::SetParameter(int idx, float param) {
    if (idx >= 0 && idx < std::ssize(parameters)) parameters[idx] = param;
}

void ProfilingMeter::Update() {
    for (std::size_t i = 0; i < meters.size(); ++i) meters[i]->SetSize({parameters[i] * 100, meters[i]->Size().y});
}

void DebugView::Update() {
    const auto* game = GlobalParam::Find();
    if (!game) return;
    const int shown = SystemDefine::I().GetSystemDefineData("DEBUG_MODE")
                          ? game->debugFlag[static_cast<std::size_t>(eDebugType::DebugView1)]
                          : 0;
    if (shown != 0 && shown != 1) return;
    for (const auto& object : objectList)
        if (object) object->SetActive(shown == 1);
}
